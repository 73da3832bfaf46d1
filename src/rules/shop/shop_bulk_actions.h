// Many stacks moved at once from one storage to another, as a plan that the player sees first (bulk_plan.h).
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;

namespace ShopBulkActions {

// {source, destination, uids, items, inventories, moved, remaining, lines, error}, with a {uid, kind, moved,
// remaining, reason} for every stack.
Dict transfer_preview(const GameState& state, const std::string& source, const std::string& destination,
                      const List& uids);
ActionReport transfer(GameState& state, const Value& expected);

// What there is to choose from.
bool inventory_accessible(const GameState& state, const std::string& inventory);
bool transferable(const GameState& state, Int uid);

}  // namespace ShopBulkActions
