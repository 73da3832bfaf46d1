// Animals by night, until they come: nothing eats, breeds or hatches.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;

class Husbandry {
public:
    explicit Husbandry(GameState& shop) : state(shop) {}
    GameState& state;
    Int last_settled_day = 0;

    Settlement settle_day(Int day) {
        last_settled_day = day;
        return {};
    }
    std::string recover_rat(Int /*rat*/) { return "找不到这只老鼠。"; }
};

// Facilities that are filled from the shop's stock overnight.
namespace NightSupply {

inline Lines allocate(GameState& /*state*/) { return {}; }
// Lower numbers are filled first; 0 for what takes no supply.
inline Int default_priority(const std::string& kind) {
    if (kind == "cage") return 10;
    if (kind == "soil") return 20;
    if (kind == "stove") return 30;
    return kind == "purifier" ? 40 : 0;
}

}  // namespace NightSupply

namespace Incubation {

inline ActionReport start(GameState& /*state*/, const Value& /*expected*/) {
    return {.error = "受精蛋或孵化状态已变化，请重新确认。"};
}
inline ActionReport collect(GameState& /*state*/, const Value& /*expected*/) {
    return {.error = "鸡舍或孵化状态已变化，请重新确认。"};
}
inline std::string item_error(const Value& /*item*/, Int /*day*/) { return ""; }

}  // namespace Incubation
