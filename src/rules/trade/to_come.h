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
