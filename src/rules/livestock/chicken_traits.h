// What chickens are born with.
#pragma once

#include <string>

#include "base/chance.h"
#include "base/value.h"

namespace ChickenTraits {

List ids(const Value& animal);
bool has(const Value& animal, const std::string& id);
double multiplier(const Value& animal, const std::string& key);
bool compatible(const Value& selected, const std::string& id);
bool valid(const Value& traits);
List random_traits(Random& random, const std::string& sex = "female", Int count = -1);
double meat_ratio(const Value& animal);
Int egg_count(const Value& animal, Int day);
Int base_eggs(const Value& animal, Int day);

}  // namespace ChickenTraits
