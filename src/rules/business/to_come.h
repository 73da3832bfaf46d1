// The shop's larger affairs, until they come: no bookings, and whoever asks for them learns why.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/trade/trade_quote.h"

class DayCycle;
class GameState;
class Trading;

namespace SmallOrders {

// The bookings. `offer` names who would book something today: {customer, contact}.
inline Dict data(const GameState& /*state*/) { return {}; }
inline Dict for_contact(const GameState& /*state*/, const std::string& /*contact*/) { return {}; }
inline void raise_limit(GameState& /*state*/) {}
inline void prepare_day(Trading& /*trading*/) {}
inline std::string decide(Trading& /*trading*/, const Value& /*expected*/, bool /*accept*/) {
    return "客人或约定已经变了，再看看吧。";
}
inline std::string deliver(Trading& /*trading*/, const Value& /*expected*/) {
    return "货物或报价变了，再确认一下吧。";
}
inline std::string abandon(Trading& /*trading*/, const Value& /*expected*/) { return "约定已经变化。"; }
inline std::string validation_error(const Value& /*record*/, Int /*day*/) { return ""; }

}  // namespace SmallOrders

namespace OrderBusiness {

inline void expand_food_boxes(GameState& /*state*/) {}
inline std::string claim(GameState& /*state*/, const Value& /*expected*/) {
    return "奖励记录已经变了，再看看吧。";
}
inline std::string apply(GameState& /*state*/, const Value& /*expected*/) {
    return "设施或合作条件变了，再确认一下吧。";
}
inline std::string item_error(const Value& /*item*/, Int /*day*/) { return ""; }

}  // namespace OrderBusiness

// Customers who come for what they booked.
namespace BulkOrders {

struct Selection {
    std::string error;
    Int quantity = 0;  // that still counts toward the booking
};

inline bool active(const Trading& /*trading*/) { return false; }
inline Selection drag_selection(const Trading& /*trading*/, Int /*uid*/) {
    return {"客人已经变化，请重新拖一次。"};
}
inline TradeQuote quote(const Trading& /*trading*/, const std::string& /*direction*/, const Value& /*goods*/,
                        const std::string& /*tier*/) {
    return {.error = "预约顾客已经变化，请重新选货。"};
}
inline void settle(Trading& /*trading*/, const TradeQuote& /*quote*/) {}
inline void prepare_visits(Trading& /*trading*/, const Value& /*bookings*/) {}
inline std::string client_error(const Value& /*customer*/, const Value& /*bookings*/, Int /*day*/) {
    return "";
}

}  // namespace BulkOrders
