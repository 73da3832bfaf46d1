// What comes of a thing that is dropped on soil, on a plant, or on one of the devices of a facility: the tank
// of a soil trough, the feeder of a cage.
//
// Animals have a grid of their own for food that waits, the feeder: it is fed to them all at once.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace ToolActions {

// Why the thing that was picked up can't be used any more where it lay, or "".
std::string source_error(const GameState& state, const Value& payload);

std::string plant(GameState& state, Int seed, const std::string& soil, Cell cell);  // into the soil's grid
std::string reap(GameState& state, Int sickle, Int crop);  // what isn't ripe is pulled up and gives nothing

Int soil_water(const Value& soil);  // millilitres in its tank
void set_soil_water(Edit soil, Int ml);

// The devices are "water" and "fertilizer" of a soil trough, "feeder" of a cage or coop, "stove_water" and
// "stove_fuel". `device_plan` says why a thing doesn't belong there, or "".
std::string device_plan(const GameState& state, const Value& payload, Int facility,
                        const std::string& device);
std::string fill_device(GameState& state, const Value& payload, Int facility, const std::string& device);

std::string feeder_id(Int owner);
std::string ensure_feeder(GameState& state, Int owner);  // its id; "" for what houses no animals
Int pending_kcal(const GameState& state, Int owner);     // in the feeder
std::string process_feed(GameState& state, Int owner);   // all of it into the trough, or nothing

}  // namespace ToolActions
