// The shop grows: more floor for money, facilities upgraded, and empty ones sold back.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

class ShopDevelopment {
public:
    explicit ShopDevelopment(GameState& shop) : state(shop) {}
    GameState& state;

    // "expand", "sell" with the uid of a facility, or "upgrade" with one, which is planned by
    // FacilityUpgrade. {action, argument, error, price, text, cash, day, size, next_uid} and the item that is
    // sold. The same world always gives an equal quote, so what the player saw can be compared with what
    // would happen now.
    Dict preview(const std::string& action, const Value& argument = {}) const;
    std::string apply(const std::string& action, const Value& argument = {});

    // Facilities were once bought from a supplier, one of a kind in each period. Old saves still tell of it.
    static Int supply_period(Int day);
    static std::string supply_validation_error(const Value& record, Int day);
};
