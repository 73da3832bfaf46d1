// Hunting, until there is a wood to hunt in.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;

namespace Hunting {

inline constexpr const char* PLACE_ID = "hunting_woods";  // on the map
inline constexpr const char* CLOSED = "猎场还没开放，过些日子再来吧。";

// What the trail walked in the wood adds to the way home.
inline Int minutes_out_of_the_wood(const Value& /*expedition*/) { return 0; }
inline std::string apply(DayCycle& /*cycle*/, const std::string& /*action*/, const Value& /*argument*/) {
    return "请先前往林缘猎场。";
}
inline std::string validation_error(const Value& /*expedition*/) { return ""; }

}  // namespace Hunting

namespace HuntingTrail {

inline std::string day_error(const Value& /*shop*/, Int /*day*/) { return ""; }

}  // namespace HuntingTrail
