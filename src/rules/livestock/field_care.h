// Water and fertilizer for many soil troughs at once, as plans that the player sees first
// (rules/shop/bulk_plan.h), and seeds for a whole one.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;

namespace ShopBulkActions {

// {soils, items, inventories, error, filled, remaining, ml, rain_ml, dirty_ml, clean_ml}: troughs that got
// water, troughs that could take more, and millilitres. The rain barrel goes first, then dirty water.
Dict water_preview(const GameState& state, const List& soils);
ActionReport water(GameState& state, const Value& expected);

// {soils, items, inventories, error, filled, remaining, costs}, with a {kind, quantity, units} for every
// stack that gave something: units of the stack, and points out of a concentrated fertilizer.
Dict fertilizer_preview(const GameState& state, const List& soils);
ActionReport fertilize(GameState& state, const Value& expected);

// Seeds of one kind, into every free cell of a trough as far as they go. Returns how many were sown.
Int sow(GameState& state, Int soil, const std::string& seed);
Int seeds_at_hand(const GameState& state, const std::string& seed);

// What there is to choose from.
std::vector<Int> growing_soils(const GameState& state);  // on the shop's floor, the oldest first
// Whether care may use it: water and seeds as well.
bool fertilizer_accessible(const GameState& state, Int uid);

}  // namespace ShopBulkActions
