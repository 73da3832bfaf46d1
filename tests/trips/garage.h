// An empty shop that may own vehicles, for tests of trips.
#pragma once

#include "items/empty_shop.h"
#include "rules/trips/vehicles.h"

struct Garage : EmptyShop {
    Garage() {
        state.day = 50;
        Vehicles::ensure(state);
    }
    void own(const std::string& vehicle) {
        state.inventories.edit("shop")["vehicles"]["owned"][vehicle] = state.day;
        Vehicles::ensure(state);
    }
    void reach(const std::string& step, Int day) {
        state.inventories.edit("shop")["business_goal"] = Dict{{step, day}};
    }
    Value vehicles() const { return state.inventories["shop"]["vehicles"]; }
};
