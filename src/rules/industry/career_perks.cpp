/*
 * Derives two bonuses from the profession: a factory owner's wage of 130 becomes 80, and one of 40
 * becomes 0.
 */
#include "rules/industry/career_perks.h"

#include <algorithm>

#include "rules/menu/opening_profiles.h"

Int CareerPerks::employee_wage(const GameState& state, Int base) {
    constexpr Int DISCOUNT = 50;
    return OpeningProfiles::identity(state) == "factory_owner" ? std::max<Int>(0, base - DISCOUNT) : base;
}

double CareerPerks::zombie_collision_immunity(const std::string& profession) {
    return profession == "transport_owner" ? 0.5 : 0;
}
