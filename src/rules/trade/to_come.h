// Who the customers are and what they ask for, until they come: checks find no fault, and whoever asks for a
// deal learns why there is none.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;
class GameState;
class Trading;

namespace ShopVisitorEvents {

inline std::string validate(const Value& /*customer*/) { return ""; }
inline std::string resolve(DayCycle& /*cycle*/, Int /*uid*/, bool /*decline*/) {
    return "这件事已经处理过了。";
}
inline void morning(DayCycle& /*cycle*/) {}

}  // namespace ShopVisitorEvents

namespace StoryProgress {

inline std::string validation_error(const Value& /*record*/, Int /*day*/) { return ""; }
inline std::string client_error(const Value& /*customer*/) { return ""; }

}  // namespace StoryProgress

namespace BuySign {

inline bool valid_saved(const Value& tags) { return tags.is_list(); }
inline std::string configure(GameState& /*state*/, const Value& /*choice*/) { return "请将求购牌放在店内。"; }
inline Dict offer(const std::string& /*kind*/, Int /*day*/, Int /*grade*/ = 1) { return {}; }

}  // namespace BuySign
