// The player's side of a fight: what he holds in his two hands, and how he arms, loads, strikes, shoots and
// blocks with it. He attacks by himself, with both hands in turn.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/items/weapons.h"

class Combat;
class GameState;

namespace CombatEquipment {

void ensure(Combat& fight);  // sets up the hands of a record that has none yet
void sync(Combat& fight);    // whoever changes the hands or their timers tells the record and the bag

bool eligible(const Combat& fight, Int uid);  // a weapon or shield that he carries and that still works
bool holds_fire(const Combat& fight);         // he could only shoot, and has been told not to

// Takes it into a free hand, or out of the hand that holds it. `preparing` costs no time. "" or the refusal.
std::string toggle(Combat& fight, Int uid, bool preparing = false);

// Loading takes time in a fight and none before it.
std::string reload_one(Combat& fight, Int slot);
std::string reload_all(Combat& fight);
std::string preload_all(Combat& fight);

void tick(Combat& fight);
void cancel_attack(Combat& fight);                 // it has cost nothing yet
Int attack_duration(const WeaponProfile& weapon);  // ticks until it hits
void wear(GameState& state, Int uid);              // by one attack or one blow that it stopped
Int best_shield(const Combat& fight);              // the only one of two that counts; 0: none
Int absorb(Combat& fight, Int damage);             // what gets past it

// Between fights the same rules serve on a record that is thrown away: it has his hands as they are.
Dict at_peace(const GameState& state, Int health = 100);
std::string toggle(GameState& state, const std::string& bag, Int weapon);
std::string preload_all(GameState& state, const std::string& bag);
bool is_armed(GameState state, const std::string& bag);     // he has something to begin a fight with
Int empty_weapon(GameState state, const std::string& bag);  // in his hands, and no round for it; or 0

// Whether he'd win most fights of such a threat, from 1 to 5. A few are fought out, which takes milliseconds.
bool would_win(const GameState& shop, const std::string& bag, Int health, Int threat);
// The ammunition of which he only needs more to do so, by name; "" when no round would help.
std::string scarce_rounds(GameState state, const std::string& bag, Int health, Int threat);

}  // namespace CombatEquipment
