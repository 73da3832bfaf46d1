// Animals by weight: what one weighs, and the meat it gives.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace Livestock {

Int weight(const Value& item);  // grams
Int mass(const Value& meat);
bool is_meat(const std::string& kind);
std::string meat_kind(Int grams);
std::vector<Value> cuts(const Value& animal);  // {kind, mass_g} each
std::string butcher(GameState& state, Int knife, Int animal);
std::string cut_meat(GameState& state, Int knife, Int meat);

}  // namespace Livestock
