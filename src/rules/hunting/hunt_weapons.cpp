/*
 * Works out from the items of the outing which ranged weapons can be chosen and how many rounds
 * serve them; no result is stored. Counting and spending share one search of the outing's
 * inventories, so `consume` draws on the same stacks that `reserve` counts.
 */
#include "rules/hunting/hunt_weapons.h"

#include <algorithm>

#include "base/content.h"
#include "base/text.h"
#include "rules/combat/combat.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/outing_equipment.h"
#include "rules/items/item_catalog.h"
#include "rules/items/weapons.h"

namespace Hunting {

namespace {

const Content::Once<Dict> RANGES([] { return Content::numbers("weapons.tsv", "kind", "hunting_m"); });

// The stacks are gathered first, so that `consume` doesn't use up items of a grid while it is
// still walking through it.
std::vector<Value> carried_rounds(const DayCycle& cycle, const std::string& ammo) {
    std::vector<Value> stacks;
    for (const std::string& grid : OutingEquipment::inventories(cycle))
        for (const Value& item : cycle.state.contents(grid))
            if (Combat::serves_as(item["kind"], ammo)) stacks.push_back(item);
    return stacks;
}

bool can_hunt(const DayCycle& cycle, const Value& item) {
    const WeaponProfile* weapon = Weapons::base_profile(item["kind"]);
    return weapon && weapon->is_ranged() && OutingEquipment::accessible(cycle, item["uid"].whole());
}

}  // namespace

std::vector<Value> candidates(const DayCycle& cycle) {
    std::vector<Value> weapons;
    for (const auto& [uid, item] : cycle.state.items().dict())
        if (can_hunt(cycle, item)) weapons.push_back(item);
    return weapons;
}

// Loaded rounds count as well: with none in the bag but one in the weapon it can still be chosen.
// The kind is tested before the profile of the item itself is asked for.
std::string weapon_error(const DayCycle& cycle, Int uid) {
    const Value& item = cycle.state.item(uid);
    if (!can_hunt(cycle, item)) return "请选择本次随身携带的弓、弩或枪械。";
    const WeaponProfile weapon = Weapons::profile(item);
    if (!weapon.usable) return "这件武器已损坏，请先维修或换一件。";
    const Int rounds = reserve(cycle, weapon.ammo) + item["state"]["loaded"].whole();
    return rounds > 0 ? "" : format_text("没有携带%s。", ItemCatalog::name_of(weapon.ammo));
}

bool is_armed(const DayCycle& cycle) {
    return std::ranges::any_of(candidates(cycle), [&](const Value& item) {
        return weapon_error(cycle, item["uid"].whole()).empty();
    });
}

Int reserve(const DayCycle& cycle, const std::string& ammo) {
    Int rounds = 0;
    for (const Value& stack : carried_rounds(cycle, ammo)) rounds += stack["quantity"].whole();
    return rounds;
}

// A weapon that is gone counts as no ammunition at all, even if rounds for it are still carried.
Int shot_ammunition(const DayCycle& cycle, const Value& hunt) {
    const Value& item = cycle.state.item(hunt["weapon"].whole());
    if (item.is_nothing()) return 0;
    return reserve(cycle, Weapons::profile(item).ammo) + item["state"]["loaded"].whole();
}

// Takes from the stacks in the order of the search. For 4 rounds from stacks of 3 and 5 it takes
// 3, then 1, and stops at the next stack. If too few are carried, `units` stays below `amount`, so
// the caller must go by `units`.
Spent consume(DayCycle& cycle, const std::string& ammo, Int amount) {
    Spent spent;
    for (const Value& stack : carried_rounds(cycle, ammo)) {
        const Int taken = std::min(amount - spent.units, stack["quantity"].whole());
        if (taken <= 0) break;
        spent.units += taken;
        if (stack["state"].has("loot_day")) spent.found += taken;
        cycle.state.use_up(stack["uid"].whole(), taken);
    }
    return spent;
}

bool flies_slowly(const std::string& ammo) { return is_one_of(ammo, {"arrow", "bolt"}); }

// A kind that the table doesn't list gets 40 metres.
Int range_for(const std::string& weapon) {
    constexpr Int UNARMED = 40;
    return RANGES->get(weapon, UNARMED);
}

}  // namespace Hunting
