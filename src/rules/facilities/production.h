// How all stations work. What one makes of what lies in it is first previewed, which changes nothing:
//
//     {uid, recipe, count, error, reason, requirements, stock, materials}
//
// `error` says in a sentence why nothing can be made now. `reason` stands beside it where more material would
// not help: "level" of the station, "unlearned", or "brewing". Requirements and stock are kind to units, as
// in StationRecipe::inputs, and empty when it was refused early. A window sends the plan back as it is: what
// its slots show comes from `supplies`, which is quick enough to be asked while a finger carries something
// about.
//
// Carrying out takes the materials before it places what was made, and may be refused in between: it is only
// ever tried on a copy.
#pragma once

#include <string>

#include "rules/facilities/station_recipes.h"
#include "rules/facilities/supplies.h"

class GameState;

namespace Production {

// For a window: what a station lists, how many batches it makes at once, and what it would do now.
std::vector<const StationRecipe*> offered(const GameState& state, const std::string& station);
Int batch_limit(const Value& station);
Dict preview(const GameState& state, Int station, const std::string& recipe, Int count = 1);

// For its slots: what a run takes, and what is there. A carried thing belongs to an input when `supply_of`
// counts it and the input is still short. GameState::first_spot tells how it fits in.
Dict requirements(const StationRecipe& recipe, Int count = 1);
Supplies supplies(const GameState& state, Int station, const StationRecipe& recipe, Int count = 1);

// For the stations themselves.
Dict plan(Int station, const std::string& recipe, Int count = 1);
Dict answer(Dict plan, const std::string& error, const char* reason = "");
void note_station(Dict& plan, const GameState& state);  // all of it, so that any change makes the plan stale
bool is_at_work(const GameState& state, Int station, const char* kind);  // on the shop's floor, and not kept

}  // namespace Production
