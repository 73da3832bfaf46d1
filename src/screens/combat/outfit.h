// How the player is and what he wears and holds, as cards: the same at home and out in the town.
#pragma once

#include <array>
#include <functional>
#include <string>

#include "base/value.h"

class Column;
class Control;
class DayCycle;
class GameState;

namespace Outfit {

constexpr Int SLOTS = 3, ARMOR = 2;  // after the main hand and the off hand
constexpr std::array<const char*, SLOTS> NAMES{"主手", "副手", "护甲"};
constexpr std::array<const char*, SLOTS> SIDES{" · 左手", " · 右手", ""};
constexpr Int NONE = -1;

std::array<Int, SLOTS> worn(const GameState& state);  // by uid; 0: nothing
// What of it has broken. It serves until the end of the fight; in the next he would miss it.
std::string broken(const GameState& state);  // "旧手枪用坏了。"

// `dress_wound` is offered while he has a bandage at hand.
void show_condition(Control& page, const DayCycle& shop, const char* advice,
                    std::function<void(Int bandage)> dress_wound);
void show_slots(Control& page, const GameState& state, Int selected, std::function<void(Int slot)> choose);

// A weapon or armour to choose: its picture, name and durability, where it is, and room for what can be done
// with it.
Column& add_piece(Control& page, const Value& item, const std::string& place = "");

}  // namespace Outfit
