#include "rules/trips/travel.h"

#include "rules/expedition/exploration_geography.h"
#include "rules/trips/carried.h"
#include "rules/trips/field_context.h"
#include "rules/trips/fuel.h"
#include "rules/trips/merchants.h"
#include "rules/trips/way.h"
#include "trips/garage.h"

using namespace Vehicles;

namespace {

struct TravelTest : Garage {
    TravelTest() {
        for (const char* vehicle : {"bicycle", "tricycle", "truck", "freight_truck"}) own(vehicle);
    }
    std::string check(const Dict& trip) { return trip_validation_error(trip, state.inventories["shop"]); }
};

}  // namespace

TEST_F(TravelTest, vehicles_shorten_a_way_in_steps_of_five_minutes) {
    struct Case {
        Int walking, bicycle, tricycle, truck;
    };
    for (const Case& c : {Case{0, 5, 5, 5}, Case{10, 10, 5, 5}, Case{15, 10, 10, 5}, Case{20, 15, 10, 10},
                          Case{30, 20, 15, 10}, Case{45, 30, 20, 15}, Case{60, 40, 30, 20},
                          Case{85, 60, 40, 30}, Case{180, 120, 80, 60}}) {
        SCOPED_TRACE(c.walking);
        EXPECT_EQ(Ways::minutes(c.walking, "walk"), c.walking);
        EXPECT_EQ(Ways::minutes(c.walking, "bicycle"), c.bicycle);
        EXPECT_EQ(Ways::minutes(c.walking, "tricycle"), c.tricycle);
        EXPECT_EQ(Ways::minutes(c.walking, "freight_truck"), c.truck);
    }
}

TEST_F(TravelTest, farther_ways_take_more_fuel) {
    for (const auto& [place, band] :
         {std::pair("homes", 1), std::pair("hardware", 2), std::pair("tobacco_shop", 3)}) {
        const std::string site = std::string("explore_") + place;
        for (const auto& [vehicle, units] : {std::pair("walk", 0), std::pair("bicycle", 0),
                                             std::pair("tricycle", band), std::pair("truck", 2 * band)})
            EXPECT_EQ(way_from({}, site, vehicle).fuel, units) << place << " " << vehicle;
    }
    EXPECT_EQ(Ways::fuel(1500, "tricycle"), 1);
    EXPECT_EQ(Ways::fuel(1501, "tricycle"), 2);
}

TEST_F(TravelTest, no_detour_is_quicker) {
    for (const std::string vehicle : {"walk", "bicycle", "tricycle", "freight_truck"}) {
        for (const char* goal : {"freight_1", "freight_2", "freight_3", "freight_4", "freight_5", "freight_6",
                                 "supply_orchard", "supply_slaughter", "supply_factory"}) {
            const Int straight = way_from({}, goal, vehicle).minutes;
            for (const MapMerchants::Merchant& merchant : MapMerchants::all()) {
                const std::string store = "merchant_" + merchant.id;
                EXPECT_LE(straight, way_from({}, store, vehicle).minutes +
                                        way_from({.site = store}, goal, vehicle).minutes)
                    << goal << " by way of " << merchant.id << ", " << vehicle;
            }
        }
    }
}

TEST_F(TravelTest, burns_the_oldest_fuel_within_reach) {
    const Int crate = add("crate", {{"locked", true}});
    const Int old = add("fuel", {}, 2), bag = add("bag");
    const Int packed = add_into(bag, "fuel", {{"unload_keep", 2}}, 2);
    add("fuel", {{"locked", true}}, 2);
    add_into(crate, "fuel", {}, 3);
    add("fuel", {}, 2, "vehicle_truck");
    const Int young = add("fuel");
    EXPECT_EQ(Fuel::at_home(state), (std::vector{old, packed, young}));
    EXPECT_EQ(Fuel::at_home(state, bag), (std::vector{old, young, packed})) << "he packed it to go on";
    EXPECT_EQ(Fuel::units(state, Fuel::at_home(state)), 5);
    EXPECT_EQ(Fuel::kept_at_home(state), 5);
    for (Int amount : {-1, 6})
        EXPECT_EQ(Fuel::burn_at_home(state, amount, bag), "往返燃料不足，请补充或改为步行。");
    EXPECT_EQ(quantity(old) + quantity(packed), 4);
    EXPECT_EQ(Fuel::burn_at_home(state, 4, bag), "");
    EXPECT_FALSE(state.has_item(old) || state.has_item(young));
    EXPECT_EQ(quantity(packed), 1);
    EXPECT_EQ(state_of(packed)["unload_keep"], 1);
}

TEST_F(TravelTest, quotes_an_outing) {
    add("fuel", {}, 1);
    EXPECT_EQ(trip_quote(state, "homes", "walk"), (Dict{{"vehicle", "walk"},
                                                        {"place", "homes"},
                                                        {"walking", 30},
                                                        {"travel", 30},
                                                        {"fuel", 0},
                                                        {"available", 1},
                                                        {"error", ""},
                                                        {"stamina", 10}}));
    const Dict by_truck = trip_quote(state, "homes", "truck");
    EXPECT_EQ(by_truck["travel"], 10);
    EXPECT_EQ(by_truck["fuel"], 2);
    EXPECT_EQ(by_truck["error"], "燃料不足，请补充或改为步行。");
    EXPECT_EQ(trip_quote(state, "a place of yesterday", "walk")["error"], "找不到这个地点。");
    EXPECT_EQ(trip_quote(state, "homes", "balloon")["error"], "还没有这辆载具，请选择步行。");
}

TEST_F(TravelTest, reserves_the_fuel_for_the_way_home) {
    const auto go = [](const char* from, const char* to, const char* vehicle, Int reserved) {
        return way_from({.site = from, .fuel_credit = reserved}, to, vehicle);
    };
    const Way out = go("shop", "explore_homes", "freight_truck", 0);
    EXPECT_EQ(out.fuel, 2);
    EXPECT_EQ(out.fuel_credit, 1);
    const Way on = go("explore_homes", "explore_apartments", "freight_truck", out.fuel_credit);
    EXPECT_EQ(on.fuel, 3);
    EXPECT_EQ(on.fuel_credit, 2);
    EXPECT_EQ(go("explore_apartments", "explore_homes", "freight_truck", 3).fuel, 0) << "enough is held";
    EXPECT_EQ(Ways::most_credit("tricycle"), 2);
    EXPECT_EQ(Ways::most_credit("truck"), 3);
    EXPECT_EQ(go("shop", "shop", "walk", 0).minutes, 5);

    for (const char* nowhere :
         {"", "homes", "explore_shop", "explore_", "freight_0", "freight_x", "freight_"})
        EXPECT_FALSE(Sites::find(nowhere)) << nowhere;
    EXPECT_EQ(Sites::find("freight_6"), Sites::find("freight_11"));
    EXPECT_FLOAT_EQ(Sites::find("freight_1")->y, 0.443F);
}

TEST_F(TravelTest, who_is_out_burns_what_he_carries) {
    add_grid("hands", {24, 12});
    const Int at_home = add("fuel"), bag = add("bag"), in_bag = add_into(bag, "fuel"),
              in_truck = add("fuel", {}, 2, "vehicle_truck");
    const Int knife = add_into(bag, "knife");
    add("fuel", {{"locked", true}}, 1, "vehicle_truck");
    add("fuel", {}, 1, "vehicle_tricycle");
    state.inventories.edit(inside(bag))["combat_loadout"] = List{knife, 0};

    EXPECT_EQ(Fuel::all(state, bag, "truck"), (std::vector{at_home, in_bag, in_truck}));
    EXPECT_EQ(Fuel::carried(state, bag, "truck"), (std::vector{in_bag, in_truck}));
    EXPECT_EQ(Fuel::carried(state, bag, "walk"), (std::vector{in_bag}));
    EXPECT_EQ(Carried::goods(state, bag, "walk").size(), 1u) << "the knife is held ready";
    Fuel::burn(state, Fuel::carried(state, bag, "truck"), 2);
    EXPECT_FALSE(state.has_item(in_bag));
    EXPECT_EQ(quantity(in_truck), 1);
    state.toggle_lock(bag);
    add_into(bag, "fuel");
    EXPECT_EQ(Fuel::carried(state, bag, "truck"), (std::vector{in_truck}));
    EXPECT_EQ(Carried::inventory_name(state, "vehicle_freight_truck"), "旧大货车货箱");
}

TEST_F(TravelTest, the_saved_way_has_to_be_the_way) {
    const Dict from_home{{"location", "homes"},
                         {"day", 50},
                         {"travel", 10},
                         {"transport", Dict{{"vehicle", "truck"}, {"walking", 30}, {"fuel", 2}}}};
    const Dict further{{"location", "apartments"},
                       {"day", 50},
                       {"travel", 15},
                       {"transport", Dict{{"vehicle", "truck"},
                                          {"walking", 40},
                                          {"fuel", 3},
                                          {"version", 2},
                                          {"origin", "explore_homes"},
                                          {"prior_credit", 1},
                                          {"return_minutes", 20},
                                          {"fuel_credit", 2}}}};
    EXPECT_EQ(check({}), "");
    EXPECT_EQ(check(from_home), "");
    EXPECT_EQ(check(further), "");

    struct Case {
        const Dict& trip;
        const char* key;
        Value value;
        const char* error;
    };
    for (const Case& c : {Case{from_home, "vehicle", 1, "探索载具记录无效。"},
                          Case{from_home, "fuel", 2.0, "探索载具记录无效。"},
                          Case{from_home, "vehicle", "balloon", "探索使用了未购买的载具。"},
                          Case{from_home, "walking", 35, "探索路程或往返燃料记录无效。"},
                          Case{from_home, "vehicle", "walk", "探索路程或往返燃料记录无效。"},
                          Case{further, "version", 3, "探索出发位置无效。"},
                          Case{further, "origin", "shop", "探索出发位置无效。"},
                          Case{further, "fuel_credit", 2.0, "探索返程预留无效。"},
                          Case{further, "prior_credit", 4, "探索连续行程或返程燃料记录无效。"},
                          Case{further, "return_minutes", 15, "探索连续行程或返程燃料记录无效。"}}) {
        Dict trip = c.trip;
        trip.edit("transport")[std::string_view(c.key)] = c.value;
        EXPECT_EQ(check(trip), c.error) << c.key;
    }
    Dict yesterday = from_home;
    yesterday.set("day", 49);
    EXPECT_EQ(check(yesterday), "探索使用了未购买的载具。") << "it was bought today";
}
