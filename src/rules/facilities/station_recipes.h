// What can be made at the workbench, the processing bench, the boiler, the stove and the brewery.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/value.h"

struct StationRecipe {
    std::string id, name;
    std::string output;  // the kind that comes out
    Dict inputs;         // of one batch: kind to how much of it, see StationRecipes::measure
    Int level = 1;       // of the station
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

inline constexpr const char* ANY_MEAT = "rat_meat";  // as an input it stands for all of them

// What an input is counted in: meat in grams, drinking water in millilitres.
enum class Measure { units, grams, millilitres };
Measure measure(std::string_view input);

const std::vector<StationRecipe>& of(const std::string& station);              // in the order of its lists
const StationRecipe* find(const std::string& station, const std::string& id);  // null when there is none

}  // namespace StationRecipes
