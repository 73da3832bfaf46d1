// What can be made at the workbench, the processing bench, the boiler, the stove and the brewery.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

struct StationRecipe {
    std::string id, name;
    std::string output;  // the kind that comes out
    // Of one batch: kind to units. At the stove "rat_meat" is so many grams of any meat, and everywhere
    // "water" is drinking water in millilitres.
    Dict inputs;
    Int level = 1;  // of the station
    Int quantity = 1;
    std::string plan;  // which has to be learned before, or ""

    // Of a plan, see Blueprints.
    Int common = 0, free = 0;
    std::string made_at;

    bool fish_only = false;
    Int added_water = 0;
    Int days = 0;
};

namespace StationRecipes {

const std::vector<StationRecipe>& of(const std::string& station);              // in the order of its lists
const StationRecipe* find(const std::string& station, const std::string& id);  // null when there is none

}  // namespace StationRecipes
