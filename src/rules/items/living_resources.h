// Quantities that live inside things: water in vessels, feed in a cage, water and fuel in a stove.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace LivingResources {

bool vessel(const Value& item);
Int capacity(const Value& item);  // millilitres
Int volume(const Value& item);
void set_volume(Edit item, Int ml);
bool dirty(const Value& item);  // only while it holds water
std::string liters(Int ml);
std::string pour(GameState& state, Int source, Int target, Int ml);
bool take_water(GameState& state, const std::string& kind, Int ml,
                const std::string& inventory = "");  // all or none

Int calories(const Value& item);  // of the whole stack
std::string feed(GameState& state, Int cage, Int food);
Int stored_kcal(const GameState& state, const Value& cage);
Int consume_feed(GameState& state, Int cage, Int demand);  // what was eaten
std::string fill_stove(GameState& state, Int stove, Int source);

std::string display_name(const Value& item);  // under which every screen shows it
std::string introduction(const Value& item);

}  // namespace LivingResources
