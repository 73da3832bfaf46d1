// The weapon stall of the travelling merchant: another family of weapons every day, and each time another one
// of the family in front.
#pragma once

#include <string>
#include <vector>

#include "base/numbers.h"

namespace WeaponRoster {

struct Family {
    std::string name;
    std::vector<std::string> kinds;
};
const std::vector<Family>& groups();

const Family& family_on(Int day);
const std::string& featured_on(Int day);

}  // namespace WeaponRoster
