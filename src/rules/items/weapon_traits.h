// What a well-made weapon does better: one to three traits, each of rank 1 to 3, as {id, rank} in the
// "weapon_traits" of its state. Some change its profile, some work by chance, and some the battle reads.
#pragma once

#include <span>
#include <string>
#include <vector>

#include "base/chance.h"
#include "rules/items/weapons.h"

namespace WeaponTraits {

double value(const Value& item, const std::string& trait);  // 0 when the weapon lacks it
// Whether it works this time. Counts the roll on the item, so that the same save always rolls alike.
bool chance(Edit item, const std::string& trait);
double share_behind(const Value& item);  // of the damage, for whom a penetrating shot hits second
void modify(const Value& item, WeaponProfile& profile);

std::vector<std::string> pool(const WeaponProfile& profile);  // the traits that such a weapon may have
List generate(const WeaponProfile& profile, Int crafter_level, Random& random);
std::string odds(Int crafter_level);                     // of that, in words
Int pick(std::span<const Int> weights, Random& random);  // a place in the list

// Of one {id, rank}, and of all that a weapon has.
std::string numeral(Int rank);  // Ⅰ to Ⅲ; seeds have the same
std::string title(const Value& trait);
std::string description(const Value& trait);
std::string summary(const Value& item, bool details = false);

std::string validation_error(const Value& item);

}  // namespace WeaponTraits
