// Care for many soil troughs at once, and many stacks moved from one storage to another.
//
// A preview tries it on a copy and returns a quote: what would come of it, and the whole tables of items and
// inventories that it was worked out from. To do it, hand the quote back. When anything in the shop has
// changed since, it is refused and nothing happens.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;

namespace ShopBulkActions {

// {soils, items, inventories, error, filled, remaining, ml, dirty_ml, clean_ml}: troughs that got water,
// troughs that could take more, and millilitres. Dirty water goes first.
Dict water_preview(const GameState& state, const List& soils);
ActionReport water(GameState& state, const Value& expected);

// {soils, items, inventories, error, filled, remaining, costs}, with a {kind, quantity, units} for every
// stack that gave something: units of the stack, and points out of a concentrated fertilizer.
Dict fertilizer_preview(const GameState& state, const List& soils);
ActionReport fertilize(GameState& state, const Value& expected);

// {source, destination, uids, items, inventories, moved, remaining, lines, error}, with a {uid, kind, moved,
// remaining, reason} for every stack.
Dict transfer_preview(const GameState& state, const std::string& source, const std::string& destination,
                      const List& uids);
ActionReport transfer(GameState& state, const Value& expected);

// What there is to choose from.
std::vector<Int> growing_soils(const GameState& state);       // on the shop's floor, the oldest first
bool fertilizer_accessible(const GameState& state, Int uid);  // water and fertilizer that care may use
bool inventory_accessible(const GameState& state, const std::string& inventory);
bool transferable(const GameState& state, Int uid);

}  // namespace ShopBulkActions
