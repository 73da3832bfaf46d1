// Hunting, until there is a wood to hunt in.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;

namespace Hunting {

inline constexpr const char* PLACE_ID = "hunting_woods";  // on the map

inline std::string apply(DayCycle& /*cycle*/, const std::string& /*action*/, const Value& /*argument*/) {
    return "请先前往林缘猎场。";
}
inline std::string validation_error(const Value& /*expedition*/) { return ""; }

}  // namespace Hunting

namespace HuntingTrail {

inline std::string day_error(const Value& /*shop*/, Int /*day*/) { return ""; }

}  // namespace HuntingTrail
