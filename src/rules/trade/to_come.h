// Who the customers are and what they ask for, until they come: checks find no fault, and whoever asks for a
// deal learns why there is none.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;
class GameState;
class Trading;

// What the shop's regulars think of it.
class Relationships {
public:
    Dict order;  // the one order they have placed
    Int reputation = 50;

    static std::string validation_error(const Value& /*record*/, Int /*day*/) { return ""; }
    static bool is_contact(const Value& id) { return id.is_text(); }
};

namespace CustomerSocial {

inline void ensure(Edit /*customer*/, Int /*day*/, Int /*index*/) {}
inline std::string validate(const Value& /*social*/) { return ""; }
inline std::string offer_price(Trading& /*trading*/, Int /*amount*/, bool /*accept_counter*/) {
    return "请先选好货物。";
}

}  // namespace CustomerSocial

namespace CustomerRequests {

inline void ensure(Edit /*customer*/, Int /*index*/, Int /*day*/) {}
inline std::string validation_error(const Value& /*request*/) { return ""; }
inline std::string return_unrepaired(Trading& /*trading*/) { return "没有待交还的装备。"; }

}  // namespace CustomerRequests

namespace CustomerExchange {

inline std::string confirm(Trading& /*trading*/, const Value& /*give*/, const Value& /*take*/,
                           bool /*waive*/) {
    return "先挑好想交易的货吧。";
}

}  // namespace CustomerExchange

namespace CustomerVisits {

inline std::string act(Trading& /*trading*/, const std::string& /*action*/) {
    return "请在营业时与当前客人商量。";
}

}  // namespace CustomerVisits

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
