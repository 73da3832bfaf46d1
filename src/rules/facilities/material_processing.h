// The processing bench turns waste into metal, metal into parts and betel nuts into goods, several batches at
// once when it is a good one. See Production.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace MaterialProcessing {

Int batch_limit(const Value& bench);
// With a summary in `text`, and all that lies in the bench: any change there makes a plan that was shown a
// stale one.
Dict preview(const GameState& state, Int bench, const std::string& recipe, Int count);
std::string apply(GameState& state, Int bench, const std::string& recipe, Int count);

// Shops from before the opening menu get benches and materials to try, and guns to mend: each once. What
// finds no room is given at a later start.
std::string grant_test_kit(GameState& state);
std::string grant_broken_guns(GameState& state);
void withhold_test_goods(GameState& state);  // from a shop that is new

}  // namespace MaterialProcessing
