// The shop's larger affairs, until they come: no events, no bookings, and whoever asks
// for them learns why.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"
#include "rules/trade/trade_quote.h"

class DayCycle;
class GameState;
class Relationships;
class Trading;

namespace WorldEvents {

inline void ensure(GameState& /*state*/, bool /*legacy*/ = false) {}
inline Lines advance(GameState& /*state*/, const Relationships& /*relationships*/) { return {}; }
inline void adjust_customers(Trading& /*trading*/) {}
inline Dict active(const GameState& /*state*/) { return {}; }
inline std::string name(const std::string& kind) { return kind; }
inline double factor(const GameState& /*state*/, const std::string& /*kind*/, bool /*buying*/ = true) {
    return 1;
}
inline Int delivery_delay(const GameState& /*state*/) { return 0; }  // of what is ordered by telephone
inline Dict preview_intel(const GameState& /*state*/) { return {}; }
inline std::string buy_intel(GameState& /*state*/, const Value& /*expected*/) { return "这条消息已失效。"; }
inline std::string validation_error(const Value& /*record*/, Int /*day*/) { return ""; }

}  // namespace WorldEvents

namespace BusinessGoal {

inline void data(GameState& /*state*/) {}
inline std::string apply(DayCycle& /*cycle*/, const Value& /*expected*/) {
    return "经营目标或资金已变化，请重新确认。";
}
inline std::string validation_error(const Value& /*record*/, Int /*day*/) { return ""; }

}  // namespace BusinessGoal

// The neighbourhood's radio, built in three deliveries.
class LongTermGoal {
public:
    explicit LongTermGoal(GameState& /*state*/) {}
    List delivered_days;
    bool complete() const { return delivered_days.size() == 3; }
    Dict preview() const { return {{"error", "无线电的阶段物资还没有人来收。"}}; }
    std::string deliver() { return preview()["error"]; }
    void add_caravan(Trading& /*trading*/) const {}
    static std::string validation_error(const Value& /*record*/, Int /*day*/) { return ""; }
};

namespace SmallOrders {

// The bookings. `offer` names who would book something today: {customer, contact}.
inline Dict data(const GameState& /*state*/) { return {}; }
inline Dict for_contact(const GameState& /*state*/, const std::string& /*contact*/) { return {}; }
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
