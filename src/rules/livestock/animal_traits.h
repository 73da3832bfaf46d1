// The traits of an animal, for rules that treat rats and chickens alike.
#pragma once

#include "rules/livestock/chicken_traits.h"
#include "rules/livestock/rat_traits.h"

namespace AnimalTraits {

// Passes each question about an animal's traits on to the chicken or the rat rules, chosen by its
// kind. Whatever isn't a "chicken" is treated as a rat, so a third species would need its own
// branch in each of these functions.
inline bool is_chicken(const Value& animal) { return animal["kind"] == "chicken"; }

inline bool has(const Value& animal, const std::string& id) {
    return is_chicken(animal) ? ChickenTraits::has(animal, id) : RatTraits::has(animal, id);
}
// The chicken names are looked up in the trait table from the animal's ids, while the rat rules
// take the animal itself.
inline std::string names(const Value& animal) {
    return is_chicken(animal) ? ChickenTraits::data().names(ChickenTraits::ids(animal))
                              : RatTraits::names(animal);
}
inline double multiplier(const Value& animal, TraitTable::Factor factor) {
    return is_chicken(animal) ? ChickenTraits::multiplier(animal, factor)
                              : RatTraits::multiplier(animal, factor);
}
inline double meat_ratio(const Value& animal) {
    return is_chicken(animal) ? ChickenTraits::meat_ratio(animal) : RatTraits::meat_ratio(animal);
}

}  // namespace AnimalTraits
