// A tenth of a second of a fight. The order of its steps is behaviour: later ones see what earlier ones did.
#include <algorithm>

#include "rules/combat/battlefield.h"
#include "rules/combat/combat.h"
#include "rules/combat/combat_equipment.h"
#include "rules/combat/combat_items.h"
#include "rules/combat/combat_weapon_traits.h"
#include "rules/combat/enemies.h"
#include "rules/combat/enemy_turn.h"
#include "rules/items/proficiency.h"

using namespace Battlefield;

static constexpr Int VICTORY_TICKS = 8;            // until a cleared field is won
static constexpr Int XP[] = {10, 14, 18, 24, 30};  // for each enemy, by threat

void Combat::_tick() {
    _release_followers();
    _clear_dead_target();
    data["ticks"] += 1;
    lower(data, "retreat_cooldown");
    for (const Edit& enemy : enemies())
        if (!is_follower(enemy)) lower(enemy, "spawn_in");
    _bring_somebody();
    for (const KeyView timer : {KeyView("jam"), KeyView("jam_guard"), KeyView("stun"), KeyView("stun_guard"),
                                KeyView("medical_cooldown")})
        lower(data, timer);
    const bool was_retreating = data["retreat"].whole() > 0;
    lower(data, "retreat");

    CombatItems::tick(*this);
    CombatWeaponTraits::tick(*this);
    CombatEquipment::tick(*this);
    for (const Edit& enemy : enemies()) EnemyTurn::take(*this, enemy);

    _drop_followers();
    const bool is_cleared = std::ranges::none_of(enemies(), is_alive);
    _bring_somebody();
    _decide(is_cleared, was_retreating);
    _pay_experience();
    _clear_dead_target();
    if (is_cleared || !is_fighting()) CombatEquipment::cancel_attack(*this);
    if (!is_fighting()) data["wear_grace"] = List();
}

// In some old fights followers wait for somebody who can't call them.
void Combat::_release_followers() {
    for (const Edit& follower : enemies()) {
        if (!is_alive(follower) || !is_follower(follower)) continue;
        const Value& caller = enemy(follower["owner"].whole());
        if (Enemies::get(caller["kind"]).followers > 0 && !is_follower(caller)) continue;
        follower["owner"] = 0;
        follower["spawn_in"] = 0;
    }
}

// Whoever nobody will call any more stays away, and counts as beaten.
void Combat::_drop_followers() {
    for (const Edit& follower : enemies())
        if (is_follower(follower) && !is_alive(enemy(follower["owner"].whole()))) follower["health"] = 0;
}

// The field is never empty while somebody is still on his way.
void Combat::_bring_somebody() {
    if (!is_fighting() || data["health"].whole() <= 0) return;
    _drop_followers();
    Int next = 0;
    for (const Edit& enemy : enemies()) {
        if (has_arrived(enemy)) return;
        if (!is_alive(enemy) || is_follower(enemy)) continue;
        if (next == 0 || enemy["spawn_in"].whole() < this->enemy(next)["spawn_in"].whole())
            next = enemy["id"].whole();
    }
    if (next == 0) return;
    enemy(next)["spawn_in"] = 0;
    if (data["wave_version"] == 2) enemy(next)["forced_arrival"] = true;
}

void Combat::_clear_dead_target() {
    const Int target = data["target"].whole();
    if (target != 0 && !is_alive(enemy(target))) data["target"] = 0;
}

void Combat::_decide(bool is_cleared, bool was_retreating) {
    if (data["health"].whole() <= 0) {
        data["status"] = "lost";
    } else if (is_cleared) {
        data["victory_wait"] =
            data.has("victory_wait") ? std::max<Int>(0, data["victory_wait"].whole() - 1) : VICTORY_TICKS;
        if (data["victory_wait"].whole() == 0) data["status"] = "won";
    } else if (was_retreating && data["retreat"].whole() == 0) {
        if (retreat_succeeds())
            data["status"] = "escaped";
        else
            fail_retreat();
    }
}

void Combat::_pay_experience() {
    const Int threat = std::clamp<Int>(data.get("threat_level", data["danger"].whole() + 1), 1, 5);
    for (const Edit& enemy : enemies()) {
        if (is_alive(enemy) || is_follower(enemy) || enemy["xp_paid"].flag()) continue;
        enemy["xp_paid"] = true;
        Proficiency::award(state, "combat", XP[threat - 1]);
    }
}
