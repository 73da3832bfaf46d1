#include "rules/combat/enemy_turn.h"

#include <algorithm>
#include <cstdlib>

#include "base/text.h"
#include "rules/combat/battlefield.h"
#include "rules/combat/combat.h"
#include "rules/combat/combat_weapon_traits.h"
#include "rules/combat/enemies.h"

using namespace Battlefield;

namespace {

constexpr Int BLOW_WINDUP = 3, BLOW_RECOVERY = 3, SPECIAL_RECOVERY = 6;  // ticks

// What only they can do.

// Lays the player up for some ticks, and spares him the next time for some more.
void lay(Combat& fight, const KeyView& state, Int ticks, const KeyView& guard, Int guard_ticks) {
    if (fight.data[guard].whole() > 0) return;
    fight.data[state] = ceiled_loosely(static_cast<double>(ticks) * (1 - CombatWeaponTraits::buffer(fight)));
    fight.data[guard] = guard_ticks;
}

void spit(Combat& fight) { fight.receive_hit(8); }
void slime(Combat& fight) { lay(fight, "jam", 30, "jam_guard", 60); }

void charge(Combat& fight, const Edit& charger) {
    charger["distance"] = 0;
    fight.receive_hit(10, charger["id"].whole());
    lay(fight, "stun", 15, "stun_guard", 55);
}

void burst(Combat& fight, const Edit& bomber) {
    fight.receive_hit(18);
    bomber["health"] = 0;
    for (const Edit& enemy : fight.enemies())
        if (has_arrived(enemy) && std::abs(enemy["distance"].whole() - bomber["distance"].whole()) < 240)
            lower(enemy, "health", 30);
}

void call(Combat& fight, const Edit& caller, Int distance) {
    for (const Edit& follower : fight.enemies()) {
        if (!is_alive(follower) || follower["owner"] != caller["id"]) continue;
        follower["owner"] = 0;
        follower["spawn_in"] = 0;
        follower["distance"] = distance;
        follower["cooldown"] = 10;
        return;
    }
}

void hide(const Edit& stalker) { stalker["hidden"] = 20; }

void do_special(Combat& fight, const Edit& enemy) {
    switch (Enemies::get(enemy["kind"]).special) {
        case Special::none:
            return;
        case Special::spit:
            return spit(fight);
        case Special::slime:
            return slime(fight);
        case Special::charge:
            return charge(fight, enemy);
        case Special::burst:
            return burst(fight, enemy);
        case Special::summon:
            return call(fight, enemy, 1500);
        case Special::throw_follower:
            return call(fight, enemy, 240);
        case Special::hide:
            return hide(enemy);
    }
}

// These would leave the player helpless if they came together.
bool is_overpowering(const Value& enemy) {
    const Special special = Enemies::get(enemy["kind"]).special;
    return special == Special::charge || special == Special::burst || special == Special::slime;
}

bool may_begin(const Combat& fight, const Edit& enemy) {
    const EnemyKind& kind = Enemies::get(enemy["kind"]);
    const auto uses = static_cast<std::size_t>(enemy["uses"].whole());
    if (uses >= kind.special_at.size() || enemy["distance"].whole() > kind.special_at[uses]) return false;
    if (!is_overpowering(enemy)) return true;
    if (fight.data["stun"].whole() > 0) return false;
    if (kind.special == Special::charge && fight.data["jam"].whole() > 0) return false;
    return std::ranges::none_of(fight.enemies(), [](const Value& other) {
        return is_alive(other) && is_overpowering(other) && other["windup"].whole() > 0;
    });
}

// Whether it is busy with it.
bool does_special(Combat& fight, const Edit& enemy) {
    lower(enemy, "hidden");
    if (enemy["windup"].whole() == 0) {
        if (!may_begin(fight, enemy)) return false;
        enemy["windup"] = Enemies::get(enemy["kind"]).windup;
        return true;
    }
    lower(enemy, "windup");
    if (enemy["windup"].whole() > 0) return true;
    enemy["uses"] += 1;
    enemy["attack_recovery"] = SPECIAL_RECOVERY;
    do_special(fight, enemy);
    return true;
}

void strike(Combat& fight, const Edit& enemy) {
    fight.receive_hit(Combat::ordinary_damage(fight.data, enemy["kind"]), enemy["id"].whole());
    enemy["cooldown"] = Enemies::get(enemy["kind"]).interval;
    enemy["attack_recovery"] = BLOW_RECOVERY;
}

void walk(const Edit& enemy) {
    Int step = Enemies::get(enemy["kind"]).speed;
    if (enemy["trait_slow_ticks"].whole() > 0)
        step =
            rounded(static_cast<double>(step) * (1 - static_cast<double>(enemy["trait_slow"].whole()) / 100));
    enemy["distance"] = std::max(Combat::MELEE_REACH, enemy["distance"].whole() - step);
}

}  // namespace

void EnemyTurn::take(Combat& fight, const Edit& enemy) {
    if (!has_arrived(enemy) || enemy["trait_stagger"].whole() > 0) return;
    lower(enemy, "cooldown");
    if (enemy["attack_recovery"].whole() > 0) return lower(enemy, "attack_recovery");
    if (enemy["melee_windup"].whole() > 0) {
        lower(enemy, "melee_windup");
        if (enemy["melee_windup"].whole() == 0) strike(fight, enemy);
        return;
    }
    if (Enemies::get(enemy["kind"]).is_special() && does_special(fight, enemy)) return;
    if (enemy["distance"].whole() > Combat::MELEE_REACH) return walk(enemy);
    if (enemy["cooldown"].whole() > 0) return;
    enemy["melee_windup"] = BLOW_WINDUP;
    enemy["attack_seq"] += 1;
}
