/*
 * Carries an attack of the player from its start to its landing. Starting one writes a record of
 * weapon, target and ticks into the fight's data, and land takes such a record and works out hits,
 * pause, wear and ammunition. A uid of 0 means bare fists all the way through. The code here never
 * counts the ticks down, so land has to be called when they are over.
 */
#include "rules/combat/player_attack.h"

#include <algorithm>

#include "rules/combat/battlefield.h"
#include "rules/combat/combat.h"
#include "rules/combat/combat_audio_events.h"
#include "rules/combat/combat_equipment.h"
#include "rules/combat/combat_weapon_traits.h"
#include "rules/items/game_state.h"
#include "rules/items/weapon_traits.h"

namespace {

constexpr Int FIST_REACH = 90, FIST_DAMAGE = 4, FIST_TICKS = 4, FIST_PAUSE = 11;
constexpr Int FLASH_TICKS = 4;

struct Victim {
    Int id = 0;
    double share = 1;  // of the damage
};

void start(Combat& fight, Int uid, Int target, const std::string& kind, Int ticks, bool is_ranged) {
    // The total stays beside the remaining ticks because land takes it off the pause after the
    // attack.
    fight.data["player_attack"] =
        Dict{{"uid", uid}, {"target", target}, {"kind", kind}, {"remaining", ticks}, {"total", ticks}};
    // Goes up with every attack, so two in a row with the same weapon still differ.
    fight.data["player_attack_seq"] += 1;
    fight.data["player_attack_kind"] = is_ranged ? "ranged" : "melee";
    fight.data["player_attack_weapon"] = kind;
}

bool is_in_reach(const Value& enemy, const WeaponProfile& weapon) {
    return Battlefield::can_be_hit(enemy) && enemy["distance"].whole() <= weapon.range_cm;
}

// Whoever a swing or a shot hits, the one it was meant for first.
std::vector<Victim> victims_of(Combat& fight, Int uid, const WeaponProfile& weapon, Int main) {
    std::vector<Victim> victims;
    if (main != 0) victims.push_back({main});
    // The trait is in percent: 25 becomes 0.25.
    const double sweep = WeaponTraits::value(fight.state.item(uid), "sweep") / 100;
    // Skips whoever is on the list already, so that no enemy is hit twice by one attack although
    // this may run twice.
    const auto add_others = [&](double share, bool only_one, Int least_distance) {
        for (const Edit& enemy : fight.enemies()) {
            const Int id = enemy["id"].whole();
            if (!is_in_reach(enemy, weapon) || enemy["distance"].whole() < least_distance ||
                std::ranges::find(victims, id, &Victim::id) != victims.end())
                continue;
            victims.push_back({id, share});
            if (only_one) return;
        }
    };
    // A sweeping weapon reaches all others in range, each at 1.25 with a trait of 25.
    if (weapon.sweep) add_others(1 + sweep, false, 0);
    // Any other weapon with the trait hits just one more, at 0.25, and only if it has a main
    // target.
    const bool has_extra = !weapon.sweep && sweep > 0 && main != 0;
    if (has_extra) add_others(sweep, true, 0);
    // A sweeping weapon flashes even when it hits nobody. Piercing comes later and so causes no
    // flash.
    if (weapon.sweep || victims.size() > 1)
        fight.data["sweep_flash"] =
            Dict{{"range", std::min(weapon.range_cm, Combat::FARTHEST)}, {"ticks", FLASH_TICKS}};
    // The chance is only taken when there is a main target. The one behind has to stand at least
    // as far away as that target.
    if (main != 0 && WeaponTraits::chance(fight.state.edit_item(uid), "penetrate"))
        add_others(WeaponTraits::share_behind(fight.state.item(uid)), true,
                   fight.enemy(main)["distance"].whole());
    return victims;
}

void spend_ammo(Combat& fight, Int uid, const WeaponProfile& weapon) {
    const Edit item = fight.state.edit_item(uid);
    const bool is_free = WeaponTraits::chance(item, "conserve");
    // Set even when the round is free, so a conserved first shot still uses up being the first.
    item["state"]["first_spent"] = true;
    if (is_free) return;
    if (!weapon.draw) {
        Battlefield::lower(item["state"], "loaded");
        Battlefield::lower(item["state"], "loaded_loot");
        return;
    }
    // Takes one unit from the first stack that fits and returns at once, so the loop never goes on
    // over contents that have changed.
    for (const Value& arrows : fight.state.contents(fight.bag))
        if (Combat::serves_as(arrows["kind"], weapon.ammo)) return fight.state.use_up(arrows["uid"].whole());
}

void land_fist(Combat& fight) {
    // The target is chosen at the moment of landing. A blow that finds nobody still costs the
    // pause below.
    if (const Int target = fight.target(FIST_REACH); target != 0)
        Battlefield::lower(fight.enemy(target), "health", FIST_DAMAGE);
    fight.data["unarmed_cd"] = FIST_PAUSE;
    CombatAudioEvents::emit(fight.state, "attack", "");
}

}  // namespace

namespace PlayerAttack {

void begin(Combat& fight, Int slot, Int target) {
    const Edit hand = fight.data["slots"][slot];
    const Int uid = hand["uid"].whole();
    const WeaponProfile weapon = fight.weapon_profile(uid);
    const Int ticks = CombatEquipment::attack_duration(weapon);
    start(fight, uid, target, fight.state.item(uid)["kind"], ticks, weapon.is_ranged());
    // The hands take turns: 0 is followed by 1, and 1 by 0.
    fight.data["attack_next_slot"] = 1 - slot;
    // The part of the duration beyond the attack itself shows as reloading: 12 ticks with 4 for
    // the attack give 8.
    if (weapon.draw) hand["reload"] = ticks - weapon.attack_ticks;
}

void begin_unarmed(Combat& fight) {
    if (const Int target = fight.target(FIST_REACH); target != 0)
        start(fight, 0, target, "", FIST_TICKS, false);
}

void land(Combat& fight, const Value& attack) {
    const Int uid = attack["uid"].whole();
    if (uid == 0) return land_fist(fight);
    const WeaponProfile weapon = fight.weapon_profile(uid);
    const Edit item = fight.state.edit_item(uid);
    Int main = attack["target"].whole();
    // The enemy may have died or moved off since the attack began. Then it goes to another in
    // range, or to nobody.
    if (!is_in_reach(fight.enemy(main), weapon)) main = fight.target(weapon.range_cm);

    // Decided once, so all victims of this attack share the same critical hit.
    const bool is_critical = WeaponTraits::chance(item, "critical");
    // Has to be read before spend_ammo, which marks the first shot as spent and lowers the rounds.
    // It takes a full magazine.
    const bool is_first = weapon.has_magazine() && !item["state"]["first_spent"].flag() &&
                          item["state"]["loaded"].whole() >= weapon.magazine;
    for (const Victim& victim : victims_of(fight, uid, weapon, main))
        CombatWeaponTraits::hit(fight, uid, weapon, fight.enemy(victim.id),
                                {.share = victim.share, .is_critical = is_critical, .is_first = is_first});

    // The interval counts from the start of the attack: 1.5 gives 15 ticks, less 4 already spent
    // attacking, so 11 remain. An attack longer than its interval leaves no pause.
    const Int pause = ceiled_loosely(weapon.interval * 10) - attack["total"].whole();
    fight.data["weapon_cooldowns"][uid] = std::max<Int>(0, pause);
    CombatEquipment::wear(fight.state, uid);
    // Asked after the wear of this attack. A weapon enters the list once, and one without a
    // durability counts as whole.
    if (item["state"].get("durability", 100) <= 0 && !fight.data["wear_grace"].contains(uid))
        fight.data["wear_grace"].push(uid);
    if (weapon.is_ranged()) spend_ammo(fight, uid, weapon);
    CombatAudioEvents::emit(fight.state, "attack", item["kind"]);
}

}  // namespace PlayerAttack
