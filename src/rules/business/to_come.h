// The shop's larger affairs, until they come: no events, no orders on the way, and whoever asks for them
// learns why.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"

class DayCycle;
class GameState;
class Relationships;
class SaveStore;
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

// What is ordered by phone, and comes to stand on the counter.
class PhoneOrders {
public:
    explicit PhoneOrders(DayCycle& /*cycle*/) {}
    bool blocks_opening() const { return false; }
    Int morning() { return 0; }  // how many arrived
    std::string order(SaveStore& /*store*/, const Value& /*expected*/) {
        return "电话还没接通，暂时不能订货。";
    }
    Dict preview(const std::string& kind, Int quantity = 1) const {
        return {{"kind", kind}, {"quantity", quantity}, {"error", "电话还没接通，暂时不能订货。"}};
    }
    static std::string validation_error(const Value& /*record*/, Int /*day*/) { return ""; }
};
