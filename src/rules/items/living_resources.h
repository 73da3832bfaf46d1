// Quantities that live inside things: water in vessels, energy in food and in an animal's trough, water and
// fuel in a stove. And, since a bottle is called by what it holds, the name and the words for every item.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace LivingResources {

// Water, in millilitres. A vessel is dirty as a whole, and only while it holds something.
bool vessel(const Value& item);
bool sized_bottle(const std::string& kind);  // the three that water is sold in
Int capacity(const Value& item);
Int volume(const Value& item);
void set_volume(Edit item, Int ml);  // whoever pours keeps within the capacity
bool dirty(const Value& item);
std::string liters(Int ml);
// A bottle of another water is of another kind, which may not be allowed where it stands.
std::string mark_water(GameState& state, Int uid, bool is_dirty);
std::string pour(GameState& state, Int source, Int target, Int ml);  // as much as there is and fits

// For a task: all or nothing, from what stands about the shop or from one inventory. "water" is drinking
// water in bottles of any size, "raw_water" whatever is dirty. Doesn't tell `changed`.
bool take_water(GameState& state, const std::string& kind, Int ml, const std::string& inventory = "");

// Food, in kilocalories.
Int calories(const Value& item);  // of the whole stack
Int unit_calories(const Value& item);
bool feeds_animals(const Value& item);
std::string feed(GameState& state, Int cage, Int food);  // one unit into the trough
Int stored_kcal(const GameState& state, const Value& cage);
Int consume_feed(GameState& state, Int cage, Int demand);  // what was eaten; doesn't tell `changed`

std::string fill_stove(GameState& state, Int stove, Int source);  // clean water, or one unit of fuel

// What every screen calls an item and says of it.
std::string display_name(const Value& item);
std::string introduction(const Value& item);

}  // namespace LivingResources
