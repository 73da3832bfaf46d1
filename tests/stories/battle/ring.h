// A fight with its page, on a world of its own that holds nothing but the player and what he carries. It
// passes by itself as the game's do, and ends with a word on how it went.
#pragma once

#include <string>

#include "engine/control.h"
#include "rules/items/game_state.h"
#include "screens/combat/combat_page.h"

class Ring : public Control {
public:
    // "homes 1 2 pistol:6 grenade": place, threat, seed, and what he carries; a number after a gun is how
    // many rounds are in it, after other things how many he has.
    explicit Ring(const std::string& encounter);
    Signal<std::string> over;

    void process(double seconds) override;
    bool back() override;

private:
    void _pack(const std::string& thing);
    CombatPage::Fight _shown() const;
    std::string _act(const std::string& action, const Value& argument);
    void _ask_to_retreat();

    GameState _state;
    Int _bag = 0;
    Dict _battle;
    CombatPage* _page = nullptr;
    double _until_tick = 0;
    bool _is_asked = false;
};
