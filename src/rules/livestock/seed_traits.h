// What seeds promise.
#pragma once

#include <string>

#include "base/chance.h"
#include "base/value.h"

namespace SeedTraits {

Int value(const Value& item, const std::string& trait);
bool valid(const Value& entries, bool repeating);
List generate(bool repeating, Random& random, bool tobacco = false);
Dict crop_state(const Value& seed, const std::string& species, Int days);
Dict product_state(const Value& crop);
Dict new_seed_state(const std::string& kind, const Value& properties, Int seed);
std::string traits_error(const std::string& kind, const Value& properties);

}  // namespace SeedTraits
