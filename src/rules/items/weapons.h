// How every weapon and shield fights.
#pragma once

#include <string>

#include "base/value.h"

struct WeaponProfile {
    Int range_cm = 0;
    double damage = 0;
    double interval = 0, reload = 0;  // seconds
    Int magazine = 0;
    std::string ammo;
    Int wear_every = 1;  // attacks for one point of wear
    bool sweep = false, draw = false;
    double block = 0;  // the share that a shield takes
    bool is_shield() const { return block > 0; }
};

namespace Weapons {

const WeaponProfile* base_profile(const std::string& kind);  // as new; null for what is no weapon
WeaponProfile profile(const Value& item);                    // with its traits and wear
std::string headline(const Value& item);
std::string description(const Value& item);

}  // namespace Weapons
