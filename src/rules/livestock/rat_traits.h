// What rats are born with. Some traits are for females alone; whatever a male's record says, he has none of
// them.
#pragma once

#include <string>

#include "base/chance.h"
#include "base/value.h"
#include "rules/livestock/trait_table.h"

namespace RatTraits {

const TraitTable& data();

// What a rat has.
List ids(const Value& animal);
std::string names(const Value& animal);  // for the player
bool has(const Value& animal, const std::string& id);
double multiplier(const Value& animal, TraitTable::Factor factor);  // multiplier(rat, &AnimalTrait::feed)
double meat_ratio(const Value& animal);                             // of its weight

// What it may have. No sex given: a female's.
List for_sex(const Value& traits, const std::string& sex);  // keeps what is no trait at all
bool compatible(const Value& selected, const std::string& id, const std::string& sex = "");
bool valid(const Value& traits, const std::string& sex = "");

// What it comes to have. A count of -1 leaves it to chance how many.
List inherit(const Value& father, const Value& mother, Random& random, const std::string& sex = "");
List random_traits(Random& random, Int count = -1, const std::string& sex = "");

}  // namespace RatTraits
