/*
 * Counts the meat that fallen enemies yield and adds it to the outing's pending finds, once for
 * each battle.
 */
#include "rules/expedition/zombie_loot.h"

#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/expedition/exploration_loot_rules.h"

namespace ZombieLoot {

Int meat_count(const Value& enemies, Int encounter_seed) {
    return std::ranges::count_if(enemies.list(), [&](const Value& enemy) {
        // Each enemy has a seed of its own, so counting again gives the same answer, whatever the
        // order of the list.
        Random chance(text_hash(format_text("zombie_meat:%d:%d", encounter_seed, enemy["id"])));
        return enemy["health"].whole() <= 0 && chance.real() < 0.5;
    });
}

void append_rewards(Edit outing, Int encounter_seed) {
    constexpr Int A_FIND = 5;
    const Edit battle = outing["battle"];
    if (battle["zombie_meat_claimed"].flag()) return;
    battle["zombie_meat_claimed"] = true;
    // One find holds at most 5 units: 12 become 5, 5 and 2.
    for (Int left = meat_count(battle["enemies"], encounter_seed); left > 0; left -= A_FIND)
        outing["pending"].push(ExplorationLootRules::new_find("zombie_meat", std::min(left, A_FIND)));
}

}  // namespace ZombieLoot
