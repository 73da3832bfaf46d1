// Water and fertilizer for many soil troughs at once, as plans that the player sees first
// (rules/shop/bulk_plan.h).
#pragma once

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

// What there is to choose from.
std::vector<Int> growing_soils(const GameState& state);       // on the shop's floor, the oldest first
bool fertilizer_accessible(const GameState& state, Int uid);  // water and fertilizer that care may use

}  // namespace ShopBulkActions
