#include "rules/combat/combat_weapon_traits.h"

#include <algorithm>

#include "rules/combat/battlefield.h"
#include "rules/combat/combat.h"
#include "rules/combat/combat_equipment.h"
#include "rules/combat/enemies.h"
#include "rules/items/game_state.h"
#include "rules/items/weapon_traits.h"

using namespace Battlefield;

namespace CombatWeaponTraits {

namespace {

constexpr Int BLEED_TICKS = 30, BLEED_EVERY = 10, STAGGER_TICKS = 5, STAGGER_GUARD = 10, SLOW_TICKS = 10;
constexpr Int PUSH_CM = 120, STOPS_A_CHARGE = 10, FULL_HEALTH = 100;
constexpr double WEAK = 0.3;  // of its health, to be executed

Int damage_of(const Combat& fight, const Value& weapon, const WeaponProfile& profile, const Value& enemy,
              const Blow& blow) {
    const auto more = [&](const char* trait) { return 1 + WeaponTraits::value(weapon, trait) / 100; };
    const std::string& kind = enemy["kind"];
    double damage = static_cast<double>(profile.damage) * blow.share;
    if (blow.is_critical) damage *= 2;
    if (blow.is_first) damage *= more("first");
    if (enemy["health"].number() < WEAK * static_cast<double>(Combat::max_health(fight.data, kind)))
        damage *= more("execute");
    if (const double share = Enemies::get(kind).shot_share; profile.is_ranged() && share < 1)
        damage *= std::min(1.0, share + WeaponTraits::value(weapon, "pierce_armor") / 100);
    return std::max<Int>(1, rounded(damage));
}

void leave_effects(const Edit& weapon, const Edit& enemy) {
    if (const Int bleed = to_whole(WeaponTraits::value(weapon, "bleed")); bleed > 0) {
        enemy["trait_bleed_ticks"] = BLEED_TICKS;
        enemy["trait_bleed_damage"] = bleed;
        enemy["trait_bleed_uid"] = weapon["uid"];
    }
    if (WeaponTraits::chance(weapon, "push")) {
        enemy["distance"] = std::min(Combat::FARTHEST, enemy["distance"].whole() + PUSH_CM);
        enemy["melee_windup"] = 0;
    }
    if (enemy["trait_stagger_guard"].whole() == 0 && WeaponTraits::chance(weapon, "stagger")) {
        enemy["trait_stagger"] = STAGGER_TICKS;
        enemy["trait_stagger_guard"] = STAGGER_GUARD;
    }
    if (const Int slower = to_whole(WeaponTraits::value(weapon, "suppress")); slower > 0) {
        enemy["trait_slow_ticks"] = SLOW_TICKS;
        enemy["trait_slow"] = slower;
    }
}

}  // namespace

void hit(Combat& fight, Int uid, const WeaponProfile& profile, const Edit& enemy, const Blow& blow) {
    if (!is_alive(enemy)) return;
    const Edit weapon = fight.state.edit_item(uid);
    const Int damage = damage_of(fight, weapon, profile, enemy, blow);
    lower(enemy, "health", damage);
    const bool charges =
        enemy["windup"].whole() > 0 && Enemies::get(enemy["kind"]).special == Special::charge;
    if (charges && damage >= STOPS_A_CHARGE) {
        enemy["windup"] = 0;
        enemy["uses"] = 1;
    }
    if (is_alive(enemy))
        leave_effects(weapon, enemy);
    else
        recover(fight, uid);
}

void recover(Combat& fight, Int uid) {
    const Int health = fight.data["health"].whole();
    const Int gain = to_whole(WeaponTraits::value(fight.state.item(uid), "recover"));
    if (health > 0 && gain > 0) fight.data["health"] = std::min(FULL_HEALTH, health + gain);
}

void tick(Combat& fight) {
    for (const Edit& enemy : fight.enemies()) {
        if (!has_arrived(enemy)) continue;
        lower(enemy, "trait_stagger_guard");
        lower(enemy, "trait_stagger");
        lower(enemy, "trait_slow_ticks");
        if (enemy["trait_bleed_ticks"].whole() == 0) continue;
        lower(enemy, "trait_bleed_ticks");
        if (enemy["trait_bleed_ticks"].whole() % BLEED_EVERY != 0) continue;
        lower(enemy, "health", enemy["trait_bleed_damage"].whole());
        if (!is_alive(enemy)) recover(fight, enemy["trait_bleed_uid"].whole());
    }
}

double buffer(const Combat& fight) {
    const Int shield = CombatEquipment::best_shield(fight);
    return WeaponTraits::value(fight.state.item(shield), "buffer") / 100;
}

std::string enemy_error(const Value& enemy) {
    struct Limit {
        KeyView key;
        Int most;
    };
    static constexpr Limit LIMITS[] = {
        {"trait_bleed_ticks", BLEED_TICKS}, {"trait_bleed_damage", 6},
        {"trait_stagger", STAGGER_TICKS},   {"trait_stagger_guard", STAGGER_GUARD},
        {"trait_slow_ticks", SLOW_TICKS},   {"trait_slow", 30}};
    for (const Limit& limit : LIMITS)
        if (enemy.has(limit.key) && !enemy[limit.key].is_whole(0, limit.most))
            return "敌人词条效果记录无效。";
    const Value& source = enemy["trait_bleed_uid"];
    if (enemy.has("trait_bleed_uid") && !source.is_whole(1, INT64_MAX)) return "撕裂来源无效。";
    const bool bleeds = enemy["trait_bleed_ticks"].whole() > 0;
    if (bleeds && (enemy["trait_bleed_damage"].whole() < 1 || source.is_nothing()))
        return "撕裂效果缺少来源或伤害。";
    const bool is_slow = enemy["trait_slow_ticks"].whole() > 0;
    const Int slower = enemy["trait_slow"].whole();
    return is_slow && slower != 10 && slower != 20 && slower != 30 ? "压制幅度无效。" : "";
}

}  // namespace CombatWeaponTraits
