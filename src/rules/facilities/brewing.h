// The brewery turns grain or grapes, water and time into drink. See Production; but a batch is only started,
// which is written in the brewery's "brew_batch" as {recipe, started, ready, quantity}, and collected on the
// day that it is ready or on any later one.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace Brewing {

std::string recipe_name(const std::string& recipe);
std::string validation(const Value& item, Int day);  // why a saved batch is none, or ""

Dict preview(const GameState& state, Int brewery, const std::string& recipe);
std::string start(GameState& state, Int brewery, const std::string& recipe);
std::string collect(GameState& state, Int brewery);
// First what is brewed, then the water: whole vessels, which come back empty. What can't be had stays
// missing.
std::string quick_add(GameState& state, Int brewery, const std::string& recipe);
std::string missing(const GameState& state, Int brewery, const std::string& recipe);  // "谷物×2、净水500毫升"

}  // namespace Brewing
