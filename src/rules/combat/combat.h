// A fight: the player stands at 0 cm, and enemies come at him along one line. Its record is saved with the
// outing that it belongs to; this works on it for one call. Whatever happens is an action, and time is one,
// too: a tick of 0.1 s.
//
//     Dict battle = Combat::new_battle_five("homes", health, threat, seed);
//     Combat fight(state, bag, battle);   // `bag` is the grid inside the bag that the player carries
//     fight.choose_initial();
//     std::string refusal = fight.act("tick", 3);
//
// The rules have modules of their own: CombatEquipment the player's hands, EnemyTurn the enemies, CombatItems
// what is thrown, CombatWeaponTraits what well-made weapons do.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/items/weapons.h"

class GameState;

class Combat {
public:
    static constexpr Int MELEE_REACH = 80, FARTHEST = 1800;  // cm
    static constexpr Int RETREAT_FAILURE_COOLDOWN = 100;     // ticks

    // New records. Today's fights are drawn from a threat of 1 to 5 and a seed, and checked by drawing again.
    static Dict new_battle_five(const std::string& node, Int health, Int threat, Int seed);
    static Dict new_battle(const std::string& node, Int health = 100, Int danger = 0);  // an earlier form

    struct Fighter {
        std::string kind = "walker";
        Int owner = 0;  // the enemy who calls it; 0: it comes by itself
    };
    static Int roster_revision();  // by which new fights are drawn
    static std::vector<Fighter> five_roster(const std::string& node, Int threat, Int seed,
                                            Int revision = roster_revision());
    struct Crowd {
        Int least, most;
    };
    static Crowd crowd(Int threat);  // how many enemies a place sends into a fight
    static List wave_kinds(const std::string& node, Int danger);
    static Int arrival(Int index);         // ticks
    static Int start_distance(Int index);  // cm
    static Int max_health(const Value& battle, const std::string& kind);
    static Int ordinary_damage(const Value& battle, const std::string& kind);

    // `items` and the bag are those of the save that it lies in. "" when it is sound.
    static std::string validation_error(const Value& battle, const Value& items, Int bag_uid);

    // Completes what records of earlier versions lack.
    Combat(GameState& state, std::string bag, Edit battle);
    void choose_initial();  // what the player holds; once, right after the record was made

    // "" or the refusal, which changes nothing.
    std::string act(const std::string& action, const Value& argument = Value());

    // Retreating.
    bool is_scavenger() const;  // he always gets away
    std::string retreat_hint() const;
    bool retreat_succeeds() const;
    void fail_retreat();

    // For the modules of the rules, and for whoever shows a fight.
    GameState& state;
    const std::string bag;
    const Edit data;
    bool is_fighting() const { return data["status"] == "fighting"; }
    bool carries(const Value& item) const;                                    // in the bag or in the hands
    WeaponProfile weapon_profile(Int uid) const;                              // as it fights now
    Int ammo_count(const std::string& kind) const;                            // in the bag
    static std::string set_speed(GameState& state, const Value& speed);       // 1 to 3
    static bool serves_as(const std::string& kind, const std::string& ammo);  // there are two kinds of arrow
    Int target(Int reach = FARTHEST) const;  // whom the player would attack: an id, or 0
    Edit enemy(Int id) const { return data["enemies"][id - 1]; }
    std::vector<Edit> enemies() const;
    void receive_hit(Int amount, Int attacker = 0);  // by an enemy's id; 0: from afar

private:
    void _tick();
    void _release_followers();
    void _drop_followers();
    void _bring_somebody();
    void _clear_dead_target();
    void _decide(bool is_cleared, bool was_retreating);
    void _pay_experience();
};
