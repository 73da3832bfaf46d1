// How every weapon and shield fights.
#pragma once

#include <string>

#include "base/value.h"

struct WeaponProfile {
    Int range_cm = 0;
    Int damage = 0;
    double interval = 0;  // seconds between two attacks
    double reload = 0;    // seconds; of a bow, to draw it
    Int magazine = 0;
    std::string ammo;      // its kind; "" for melee weapons and shields
    Int attack_ticks = 0;  // of 0.1 s, until an attack hits; of a bow, once it is drawn
    Int wear_every = 1;    // attacks, or blocks, for one point of wear
    bool sweep = false;    // a swing hits everybody in reach
    bool draw = false;     // a bow
    double block = 0;      // the share of a blow that a shield takes
    Int durability = 0;    // 0 to 100
    bool usable = false;
    bool worn = false;  // slow, and soon to break

    bool is_shield() const { return block > 0; }
    bool is_ranged() const { return !ammo.empty(); }
    bool is_melee() const { return !is_ranged() && !is_shield(); }
    bool has_magazine() const { return is_ranged() && !draw; }  // a bow has none
};

namespace Weapons {

const WeaponProfile* base_profile(const std::string& kind);  // as new; null for what is no weapon
WeaponProfile profile(const Value& item);  // with its traits and wear; unusable when it is no weapon
std::string headline(const Value& item);   // "" when it is no weapon
std::string description(const Value& item);

}  // namespace Weapons
