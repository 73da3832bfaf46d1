// What the traits of weapons and shields do to enemies in a fight. Those that only change a weapon's numbers
// are in its profile already.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/items/weapons.h"

class Combat;

namespace CombatWeaponTraits {

struct Blow {
    double share = 1;  // of the damage, for this enemy
    bool is_critical = false;
    bool is_first = false;  // of a full magazine
};
void hit(Combat& fight, Int weapon, const WeaponProfile& profile, const Edit& enemy, const Blow& blow);

void recover(Combat& fight, Int weapon);  // it has killed somebody
void tick(Combat& fight);
double buffer(const Combat& fight);  // by what share the player is laid up for less time
std::string enemy_error(const Value& enemy);

}  // namespace CombatWeaponTraits
