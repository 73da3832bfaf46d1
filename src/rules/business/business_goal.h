// Where the shop is going: to stand firm, to win the camp's licence as a supplier, to be bought from the
// landlord, and to grow into its backyard. Each step is decided once and never undone; the shop's record says
// on which day.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;
class GameState;

namespace BusinessGoal {

inline constexpr Int BUY_PRICE = 20000, EXPAND_PRICE = 8000;
inline constexpr Int LICENSE_DAY = 30, OWNER_DAY = 42;  // the earliest
inline constexpr Int LICENSE_REPUTATION = 100, OWNER_REPUTATION = 150;
inline constexpr Int LICENSE_BOOKINGS = 3;  // kept

const Value& data(const GameState& state);  // {license_day, owned_day, expanded_day}, 0 where it isn't done
void ensure(GameState& state);

Int production(const GameState& state);    // sorts of facilities on the floor that make something
Int current_stage(const DayCycle& cycle);  // 0 to 3

// What a step costs: "license", "buy_shop" or "expand", with an `error` when it can't be taken. `apply` wants
// it back as it was.
Dict preview(const DayCycle& cycle, const std::string& action);
std::string apply(DayCycle& cycle, const Value& expected);

std::string validation_error(const Value& record, Int day);

}  // namespace BusinessGoal
