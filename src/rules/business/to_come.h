// The shop's larger affairs, until they come: no events and no goals, and whoever asks for them learns why.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"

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
