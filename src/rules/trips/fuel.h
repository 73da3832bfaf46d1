// The fuel that ways burn: stacks by their uids, the oldest first. At home that is what lies within reach in
// the shop, but nothing in a vehicle; what he has packed into the bag that goes along is left for later, as
// long as there is other fuel. Whoever is out burns what he carries.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace Fuel {

std::vector<Int> at_home(const GameState& state, Int bag = 0);
std::vector<Int> carried(const GameState& state, Int bag, const std::string& vehicle);
std::vector<Int> all(const GameState& state, Int bag, const std::string& vehicle);  // before he sets out

Int units(const GameState& state, const std::vector<Int>& stacks);
Int kept_at_home(const GameState& state);  // units that would burn if he didn't keep them, or their box
// Burning more than they hold empties them.
void burn(GameState& state, const std::vector<Int>& stacks, Int amount);
std::string burn_at_home(GameState& state, Int amount, Int bag);  // or a refusal, and nothing is taken

}  // namespace Fuel
