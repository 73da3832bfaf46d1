// An idle facility on the shop's floor is sold back for half of what it is worth, its upgrades included.
#pragma once

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;

namespace FacilityRecycling {

bool holds_supplies(const Value& facility);  // water, fuel or feed that can't be taken out again
// What he reads before he sells it with them.
inline constexpr const char* SUPPLIES_GO_ALONG = "存水存料一并带走，不另计价。";

// What he should know before he sells his last bag or workbench, or "". Both bring little, and there is no
// quick way to another one. SOLD has the uids of whatever goes along.
std::string last_of_its_kind(const GameState& state, const Value& item, const Dict& sold = {});

// {uid, item, inventories, price, error}. A page shows it and sends it back as it is.
Dict preview(const GameState& state, Int facility);
ActionReport apply(GameState& state, const Value& expected);

}  // namespace FacilityRecycling
