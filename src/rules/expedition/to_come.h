// The town beyond the street, until one can go there: the player is always at home.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"

class DayCycle;
class GameState;
class Survival;

class Exploration {
public:
    Exploration(GameState& /*state*/, Survival& /*survival*/) {}
    Dict record;  // of the outing, or of the last one

    bool active() const { return false; }
    static std::string unlock_place(const std::string& /*place*/) { return "这份情报无效。"; }
};
