// A fight as the pages about it look at it. The rules complete old records and put weapons into the player's
// hands whenever they are asked, so pages ask them about a copy. What they want to change is an action, which
// the one who shows the page carries out on the living shop.
//
//     auto fight = std::make_shared<ShownFight>(state, bag, battle);   // anew after every change
//     fight->rules.weapon_profile(uid);
#pragma once

#include <memory>
#include <string>

#include "rules/combat/combat.h"
#include "rules/items/game_state.h"

class ShownFight {
public:
    ShownFight(const GameState& world, const std::string& bag, const Value& record)
        : state(world), battle(record), rules(state, bag, battle) {
        rules.choose_initial();
    }
    ShownFight(const ShownFight&) = delete;

    GameState state;
    Dict battle;
    Combat rules;
};
