// A fight on the way to a camp, and how a trip ends: he drives home, gets away, or loses. Then everything
// goes that he has on him and in his bag, and some of the vehicle's cargo.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;
class GameState;

namespace FreightTrade {

void begin_battle(DayCycle& cycle, const std::string& where);  // "road"; "gate" of a camp, in old saves
std::string fight(DayCycle& cycle, const Value& step);         // {action, argument}, as Combat knows them

void return_home(DayCycle& cycle, const std::string& outcome);  // "home", "lost" or "escaped"
bool was_defeated(const GameState& state);                      // on his last trip
std::string defeat_of_today(const GameState& state);            // what it has cost him, or ""
std::string drive_home(DayCycle& cycle, const Value& nothing = {});
Int lose_cargo(GameState& state);  // of the trip's vehicle; returns how many units

}  // namespace FreightTrade
