// What a seed promises: up to three traits, each of a rank. They are drawn once, when the seed comes into the
// shop from outside; the crop has them from its seed and hands them on to the seeds it gives.
#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>

#include "base/chance.h"
#include "base/value.h"

struct SeedTrait {
    std::string_view id, name;
    std::array<Int, 3> values;  // by rank; 0: it has no such rank
    std::string_view text;      // for the player, to be filled with the value
    Int ranks() const { return values[1] == 0 ? 1 : 3; }
};

namespace SeedTraits {

std::span<const SeedTrait> data();
const SeedTrait* find(const std::string& id);  // null when there is none

// An item carries its traits in `seed_traits`, a list of {id, rank}.
Int value(const Value& item, const std::string& trait);                    // at its rank; 0 without the trait
Dict crop_state(const Value& seed, const std::string& species, Int days);  // when it is planted
Dict product_state(const Value& crop);                                     // what its harvest is better by

List generate(bool repeating, Random& random, bool tobacco = false);  // repeating: the crop grows again

// The state of goods from outside: seeds that have no traits yet draw them by this number.
Dict new_seed_state(const std::string& kind, const Value& properties, Int seed);

bool valid(const Value& entries, bool repeating);
std::string traits_error(const std::string& kind, const Value& properties);  // in a stored item

}  // namespace SeedTraits
