// Animals by weight, the meat they give, and the boning knife that turns one into the other.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/value.h"

class GameState;

namespace Livestock {

// The kinds of meat, smallest first: the most that a piece weighs, and what it weighs when it doesn't say.
struct MeatSize {
    std::string_view kind;
    Int grams;
};
inline constexpr MeatSize MEAT[] = {{"rat_meat", 100}, {"meat_medium", 200}, {"meat_large", 400}};

bool is_animal(const std::string& kind);
bool houses_animals(const std::string& kind);  // a cage or a coop; their grids are called like them
inline constexpr Int LOOKS = 6;          // of each kind and age; an animal's uid says which it has for life
std::string marks(const Value& animal);  // what tells it from its like: "母 · 贪吃"; "" for other things
bool is_meat(const std::string& kind);
std::string meat_kind(Int grams);
Int mass(const Value& item);    // of one piece, in grams; 0 for anything but meat
Int weight(const Value& item);  // of a living animal, in grams

// Meat as it is cut up, large pieces first: {kind, mass_g} each.
std::vector<Value> pieces(Int grams);
std::vector<Value> cuts(const Value& animal);
Int meat_of(const Value& animal);  // all of them, in grams

// Both use a boning knife, which doesn't wear, and do all of it or nothing.
std::string butcher(GameState& state, Int knife, Int animal);  // the meat comes to lie on the shop's floor
std::string cut_meat(GameState& state, Int knife, Int meat);   // one piece into small ones, where it lies

}  // namespace Livestock
