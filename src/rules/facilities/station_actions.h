// Work at the benches, the stove and the brewery. `expected` is the preview that the player has confirmed.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;
class SaveStore;

namespace StationActions {

std::string repair_weapon(DayCycle& cycle, SaveStore& store, Int uid, const Value& expected);
std::string process_materials(DayCycle& cycle, SaveStore& store, const Value& expected);
std::string cook_selected_recipe(DayCycle& cycle, SaveStore& store, const Value& expected);

// Brings what is still missing from the shop's stock to where the work is done.
std::string quick_add_repair_materials(DayCycle& cycle, SaveStore& store, Int uid);
std::string quick_add_processing_materials(DayCycle& cycle, SaveStore& store, Int uid,
                                           const std::string& recipe, Int count);
std::string quick_add_kitchen_materials(DayCycle& cycle, SaveStore& store, Int uid,
                                        const std::string& recipe);

// "learn", "fill", "craft", "brew_fill", "brew_start", "brew_collect", "boiler_fill" or "boil".
std::string blueprint_action(DayCycle& cycle, SaveStore& store, const std::string& action, Int uid = 0,
                             const std::string& recipe = "");

// The same for whatever station a production window shows: with what is missing from the shop, and a run of
// the plan that the player sees.
std::string quick_add(DayCycle& cycle, SaveStore& store, Int station, const std::string& recipe, Int count);
std::string produce(DayCycle& cycle, SaveStore& store, const Value& plan);

// Whether a facility is filled overnight, and which one before the others.
std::string configure_night_supply(DayCycle& cycle, SaveStore& store, Int uid, bool enabled, Int priority);

}  // namespace StationActions
