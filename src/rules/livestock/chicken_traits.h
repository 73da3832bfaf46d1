// What chickens are born with, and the eggs that come of it.
#pragma once

#include <string>

#include "base/chance.h"
#include "base/value.h"
#include "rules/livestock/trait_table.h"

namespace ChickenTraits {

const TraitTable& data();

List ids(const Value& animal);
bool has(const Value& animal, const std::string& id);
double multiplier(const Value& animal, TraitTable::Factor factor);  // multiplier(hen, &AnimalTrait::feed)
double meat_ratio(const Value& animal);                             // of its weight

bool compatible(const Value& selected, const std::string& id);
bool valid(const Value& traits);
List random_traits(Random& random, const std::string& sex = "female", Int count = -1);  // -1: by chance

// The eggs that a hen which has eaten lays on the night after this day, and how many they would be if she
// were not old.
Int egg_count(const Value& animal, Int day);
Int base_eggs(const Value& animal, Int day);
Int laying_health(const Value& animal);  // what a hen needs for it

}  // namespace ChickenTraits
