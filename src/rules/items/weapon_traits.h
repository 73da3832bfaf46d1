// What a well-made weapon does better.
#pragma once

#include <string>
#include <vector>

#include "base/chance.h"
#include "rules/items/weapons.h"

namespace WeaponTraits {

std::vector<std::string> pool(const std::string& kind, const WeaponProfile& profile);
double value(const Value& item, const std::string& trait);
bool chance(Edit item, const std::string& trait);  // counts a roll on the item
void modify(const Value& item, WeaponProfile& profile);
List generate(const std::string& kind, const WeaponProfile& profile, Int crafter_level, Random& random);
Int pick(const std::vector<Int>& weights, Random& random);
std::string summary(const Value& item, bool details = false);
std::string validation_error(const Value& item, const WeaponProfile* profile);

}  // namespace WeaponTraits
