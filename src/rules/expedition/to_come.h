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
    static Dict empty_record() { return {{"status", "home"}}; }
    static std::string validation_error(const Value& /*record*/, Int /*day*/, const Value& /*items*/,
                                        const std::string& /*phase*/) {
        return "";
    }
    static std::string battle_validation_error(const Value& /*record*/, const Value& /*items*/) { return ""; }
    static std::string return_validation_error(const Value& /*record*/, const Value& /*items*/,
                                               Int /*next_uid*/) {
        return "";
    }
    static std::string area_cache_validation_error(const Value& /*record*/) { return ""; }
    static std::string loot_validation_error(const Value& /*record*/, const Value& /*items*/) { return ""; }
    static std::string unlock_place(const std::string& /*place*/) { return "这份情报无效。"; }
};
