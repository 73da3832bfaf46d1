// A shop in its second week with one of nearly everything: boxes in boxes, animals and crops, goods and
// weapons that have been used, a customer whose knife is being mended, and rent to pay.
#pragma once

#include <gtest/gtest.h>

#include "base/text.h"
#include "rules/business/business_goal.h"
#include "rules/business/small_orders.h"
#include "rules/business/weekly_business.h"
#include "rules/business/world_events.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/expedition/survival.h"
#include "rules/facilities/cooking.h"
#include "rules/facilities/purification.h"
#include "rules/fishing/fishing_profile.h"
#include "rules/industry/factory_parcels.h"
#include "rules/industry/industrial_park.h"
#include "rules/industry/remote_factory.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/husbandry.h"
#include "rules/trade/trading.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/vehicles.h"

// Builds in its constructor a shop on day 9 for tests to save, change and load again. Things go in
// through add and add_into, which find a place themselves, while records, grids and customers are
// written straight into state, trading and cycle. The parts refer to each other by uid, id and
// day, so the order of the steps counts: a grid comes before its contents, and the knife before
// the customer who owns it. Tests also carry a uid from one such shop to another, so the same
// steps must give the same uids.
class RichShop : public Shop {
public:
    // The second day of the second week. Other days are chosen around it: 8 for what happened
    // yesterday, 10 and 11 for what is still due. Many of them, and ids such as 9_lin, are written
    // out as plain values and have to be changed along with it.
    static constexpr Int DAY = 9;

    // The workshop must come before _start_the_day, which writes the knife's uid into a customer's
    // request, and the search before the hunt, which is added to the record of that outing. The
    // bag for the outing comes from _fill_boxes.
    RichShop() {
        state.individual_items = true;
        state.day = DAY;
        state.cash = 20000;
        // Replaces the whole set of inventories, so it has to stand before the first grid is
        // added.
        state.inventories = Dict{{"shop", Dict{{"size", Cell(24, 40)}, {"kind", "shop"}, {"owner", 0}}}};
        _add_grid("promotion", "showcase", {4, 3});
        _add_grid("worn", "worn", {2, 2});
        _add_grid("hands", "hands", {24, 12});
        _fill_boxes();
        _park_vehicles();
        _settle_animals_and_plants();
        _set_up_workshop();
        _write_shop_record();
        _start_the_day();
        _search_a_room();
        _remember_a_hunt();
        _run_factories();
    }

    // Asks for the first free place for this kind with these properties and puts the item there.
    // If that fails, the test is marked as failed, with the kind and the inventory named, but the
    // building goes on.
    Int add(const std::string& kind, const Dict& properties = {}, Int quantity = 1,
            const std::string& inventory = "shop") {
        const Cell cell = state.first_space(kind, inventory, false, 0, properties);
        const Int uid = state.add_item(kind, inventory, cell, quantity, properties);
        EXPECT_GT(uid, 0) << kind << " finds no place in " << inventory;
        return uid;
    }
    // Gives back the uid of the new item, not of its container. Where the container is itself made
    // by add in the same line, it is first set down in the shop, and its uid then leads to the
    // inner grid.
    Int add_into(Int container, const std::string& kind, const Dict& properties = {}, Int quantity = 1) {
        return add(kind, properties, quantity, state.inner_id(container));
    }

private:
    // The owner is 0 for a grid that belongs to no item, and the uid of the cage or coop for one
    // that does. A grid already there under this id is replaced.
    void _add_grid(const std::string& id, const std::string& kind, Cell size, Int owner = 0) {
        state.inventories.set(id, Dict{{"size", size}, {"kind", kind}, {"owner", owner}});
    }

    void _fill_boxes() {
        const Int crate =
            add("crate", {{"box_number", "0412"}, {"auto_storage", true}, {"facility_level", 2}});
        add_into(crate, "scrap", {{"trade_xp_paid", false}, {"trade_xp_unpaid", 2}}, 4);
        add_into(crate, "wood", {{"locked", true}}, 3);
        add_into(crate, "water", {{"liquid_ml", 500}, {"locked", true}, {"personal", true}});
        add_into(crate, "water_2l", {{"dirty", true}, {"liquid_ml", 1200}});
        add_into(crate, "tobacco_seed", {{"seed_traits", List{Dict{{"id", "aroma"}, {"rank", 1}}}}});
        add_into(add("food_box"), "veg", {{"born_day", 3}, {"crop_kcal_bonus", 10}});
        add_into(add("weapon_box"), "pistol", {{"loaded", 3}, {"first_spent", true}, {"durability", 60}});
        add_into(add("equipment_cabinet"), "food_box");
        // insured_outing looks for a bag and a bandage and drags the bandage out of the bag, so it
        // has to lie in there.
        add_into(add("bag"), "bandage", {{"unload_keep", 1}});
        add_into(add("pickle_jar"), "cabbage");
        add("heirloom_pickles");
        add("buy_sign", {{"buy_tags", List{"food"}}});
        add("rabbit_pelt", {{"pelt_quality", 3}, {"pelt_price_version", 3}});
        add("meat_large", {{"mass_g", 300},
                           {"fish_species", "crucian"},
                           {"fish_source_weight_g", 900},
                           {"fish_yield_g", 400}});
        add("fishing_rod_forest",
            {{"fishing_tackle_slots", List{"cork", ""}}, {"fishing_tackle_uses", List{7, 0}}});
        add_into(add("fishing_rod_riverwatch"), "fishing_bait", {}, 4);
        _add_grid("fishing_catch", "fishing_catch", {8, 6});
        // The catches are numbered through the whole shop: 1 here, 2 in the aquarium, 3 and 4 in
        // the fishing profile, so no number stands for two fish.
        add("fresh_fish", _fish(1), 1, "fishing_catch");
        add_into(add("aquarium", {{"ordered_aquarium", true}}), "fresh_fish", _fish(2));
        add("leather_vest", {{"durability", 40}}, 1, "worn");
        add("knife", {{"weapon_traits", List{Dict{{"id", "attack"}, {"rank", 2}}}}, {"talent_wear", 0.25}}, 1,
            "hands");
    }

    static Dict _catch(Int uid) {
        return {{"uid", uid},        {"id", "crucian"},   {"weight_g", 300},
                {"length_cm", 20.5}, {"quality", "鲜活"}, {"day", 8}};
    }
    // The same facts as in _catch under the names an item uses: weight_g becomes fish_mass_g, day
    // becomes catch_day and uid becomes catch_id.
    static Dict _fish(Int catch_id) {
        return {{"species_id", "crucian"}, {"fish_mass_g", 300}, {"length_cm", 20.5},
                {"catch_id", catch_id},    {"catch_day", 8},     {"quality", "鲜活"}};
    }

    void _park_vehicles() {
        state.inventories.edit("shop")["vehicles"] =
            Dict{{"version", 1},
                 {"owned", Dict{{"bicycle", 5}, {"freight_truck", 8}}},
                 {"selected", "bicycle"},
                 {"radio_day", 8},
                 {"freight_model", "standard"},
                 {"freight_max_model", "box"}};
        // Has to run before the scrap is added, since that goes into the grid vehicle_bicycle,
        // which no _add_grid here makes.
        Vehicles::ensure(state);
        FreightTrade::ensure(state);
        add("scrap", {{"unload_keep", 1}}, 2, "vehicle_bicycle");
    }

    void _settle_animals_and_plants() {
        const Int cage = add(
            "cage", {{"feed_kcal", 900}, {"drink_ml", 800}, {"auto_supply", true}, {"supply_priority", 5}});
        add_into(cage, "rat",
                 {{"age", 2}, {"traits", List{"glutton"}}, {"litter_count", 2}, {"mother_uid", 3}});
        add_into(cage, "rat", {{"sex", "male"}, {"age", 4}, {"adult_xp_paid", true}});
        // These grids are tied to the cage twice, by the uid in their name and by the owner. A
        // cage with uid 30, say, would have nursery_30, feeder_30 and manure_bin_30.
        _add_grid(format_text("nursery_%d", cage), "nursery", {4, 4}, cage);
        _add_grid(format_text("feeder_%d", cage), "feeder", {4, 3}, cage);
        _add_grid(format_text("manure_bin_%d", cage), "manure_bin", {4, 1}, cage);
        add("manure", {}, 1, format_text("manure_bin_%d", cage));
        const Int coop = add("coop");
        add_into(coop, "chicken", {{"age", 3}, {"traits", List{"prolific"}}});
        _add_grid(format_text("egg_bin_%d", coop), "egg_bin", {6, 4}, coop);
        add("egg", {{"born_day", 8}}, 1, format_text("egg_bin_%d", coop));
        const Int soil = add("soil", {{"water", 8}, {"irrigation_remainder", 20}, {"growth_next_uid", 2}});
        add_into(soil, "crop", {{"species", "grain"}, {"progress", 1}, {"required", 3}, {"harvests", 0}});
    }

    void _set_up_workshop() {
        const Int stove = add("stove", {{"tank_ml", 500}, {"burn_units", 2}, {"recipe", "soup"}});
        add_into(stove, "fuel", {}, 2);
        const Int purifier = add("purifier", {{"batch", 2}});
        add_into(purifier, "filter", {{"uses", 4}});
        add_into(purifier, "water_bucket", {{"water", 2}, {"water_remainder", 30}});
        add("longlife_filter");
        add("concentrated_fertilizer", {{"fertility_units", 80}});
        add("water_pit", {{"water_ml", 4000}});
        add("workbench");
        const Int bench = add("repair_bench");
        // The repair_owner must be the id of the customer in _mending_customer, and the durability
        // of 20 is repeated in the request there. The uid is kept because the request names the
        // knife by it.
        _knife = add_into(bench, "knife", {{"durability", 20}, {"repair_owner", "9_lin"}, {"locked", true}});
    }

    void _write_shop_record() {
        Edit shop = state.inventories.edit("shop");
        shop["proficiency"] = Dict{{"trade", 120}, {"trade_value", 7}};
        shop["opening"] = Dict{{"id", "scavenger"},  {"bag", "supplies"},      {"version", 1},
                               {"supply_bonus", 4},  {"settlement_cash", 150}, {"settlement_items", 12},
                               {"supplies", Dict()}, {"start_day", 1}};
        shop["learned_blueprints"] = List{"crate", "cage"};
        shop["harvest_units"] = 6;
        shop["smoke_business_revision"] = 1;
        shop["trip_bag"] = 1;
        shop["phone_orders"] = Dict{{"next_id", 5}, {"revision", 2}, {"orders", List{_parcel("bag", 300)}}};
        // The whole profile is set first; the lines below then change single parts of it and would
        // be lost if they stood before it.
        shop["fishing_profile"] = FishingProfile::initial(true);
        shop["fishing_profile"]["chum"] = Dict{{"rounds", 1}, {"costs", Dict{{"fishing_bait", 5}}}};
        shop["fishing_profile"]["fish"] = List{_catch(3)};
        shop["fishing_profile"]["pending"] = _catch(4);
        shop["fishing_profile"]["line_is_out"] = true;
        shop["fishing_bond"] = Dict{{"version", 2},        {"target_species", "spotted_scat"},
                                    {"started_day", 7},    {"visit_due", 10},
                                    {"batch", 1},          {"bait_left", 2},
                                    {"bait_ready", true},  {"bait_due", 10},
                                    {"completed_day", 0},  {"rod_presented", false},
                                    {"rod_claimed", false}};
        shop["visitor_loans"] = List{Dict{{"due", 11}, {"amount", 20}, {"contact", "linlan"}}};
    }

    static Dict _parcel(const char* kind, Int paid) {
        return {{"id", 4},         {"kind", kind},         {"price_version", 5},  {"paid", paid},
                {"discount", 1.0}, {"event_factor", 1.0},  {"delivery_delay", 0}, {"ordered_day", DAY - 1},
                {"due_day", DAY},  {"status", "delivered"}};
    }

    void _start_the_day() {
        state.day += 7;  // the calendar reaches so far that a save of next week changes nothing in it
        WorldEvents::ensure(state);
        state.day = DAY;
        WorldEvents::advance(state, trading.relationships);
        BusinessGoal::ensure(state);
        trading.start_day(DAY);
        SmallOrders::edit_data(state)["active"] = List{_booking()};
        // Set after start_day, so that these two are the customers the shop ends up with. The
        // tests reach the seller as customers[1], so the order of the two matters.
        trading.customers = List{_mending_customer(), _selling_customer()};
        trading.basket = Dict{{1, 2}};
        cycle.weekly().advance();
        cycle.morning_report = List{"休息完毕，精神恢复。"};
        // The counters of daily work, here and in the next line, all stand at day 8, in step with
        // each other and one behind today.
        husbandry.last_settled_day = farming.last_settled_day = DAY - 1;
        cycle.cooking().last_day = cycle.purification().last_day = cycle.survival().last_day = DAY - 1;
    }

    // The park, with parcels under way, and the older factory, which waits for meat.
    void _run_factories() {
        IndustrialPark::ensure(state, true);
        RemoteFactory::apply(cycle, "purchase", {});
        add("meat_medium", {{"mass_g", 200}});
        _use_factory("order", RemoteFactory::preview(state, 5, true));
        _use_factory("build", Dict{{"id", "pig"}});
        EXPECT_EQ(FactoryParcels::order(state, Dict{{"feed", 2}}, 12, "warehouse"), "");
        const Dict move{{"uid", state.contents("factory_warehouse").at(0)["uid"]},
                        {"cell", Cell(0, 0)},
                        {"rotated", false}};
        EXPECT_EQ(FactoryParcels::dispatch(state, List{move}), "");
    }
    // An empty answer means that it was done. A refusal fails the test that builds the shop and is
    // printed as the value found.
    void _use_factory(const std::string& action, const Value& args) {
        EXPECT_EQ(RemoteFactory::apply(cycle, action, args), "");
    }

    // A whole outing, out and home again, so that the record holds a real journey. Each step needs
    // the one before: the points to search are asked for only after he has left.
    void _search_a_room() {
        Exploration& outing = cycle.exploration();
        EXPECT_EQ(outing.depart(state.first_of("bag"), "morning", "market"), "");
        EXPECT_EQ(outing.search_point(outing.search_points()[0]["id"]), "");
        EXPECT_EQ(outing.return_home(), "");
    }

    // He had marked the heart of a roe when he left the wood.
    void _remember_a_hunt() {
        Edit shop = state.inventories.edit("shop");
        shop["hunting_seed"] = 2;
        shop["hunting_taught"] = true;
        // Both animals stand short of the 290 he has walked, at 92.5 and 280, which agrees with
        // the 2 for used.
        const List slots{Dict{{"at", 92.5}, {"animal", "rabbit"}}, Dict{{"at", 280.0}, {"animal", "roe"}}};
        shop["hunting_day"] = Dict{{"day", DAY}, {"distance", 290.0}, {"used", 2}, {"slots", slots}};
        const Dict trail{
            {"version", 1},      {"s", 288.0},         {"player_x", 1.5},     {"walked", 290.0},
            {"animal_s", 340.0}, {"animal_x", 3.5},    {"mood", "observe"},   {"mood_time", 0.5},
            {"elapsed", 190.0},  {"heading", 1.5},     {"home_x", 3.0},       {"home_s", 341.0},
            {"roam_left", 1.5},  {"roam_speed", 0.75}, {"choices", 4},        {"looking", true},
            {"alertness", 61.0}, {"flights", 1},       {"alert_floor", 55.0}, {"watch_left", 2.0},
            {"impacts", 0},      {"pass_x", 0.0},      {"pass_s", 1.0},       {"placed", true}};
        // At the hunt's own time of 12000 this moment, 11000 - 9000 = 2000 long, is already over,
        // and ready_at still lies 29000 - 12000 = 17000 ahead.
        const Dict moment{
            {"start", 9000}, {"end", 11000}, {"ready_at", 29000}, {"offset", 0}, {"clock_scale", 0.0}};
        // Goes into the record that _search_a_room has left. The roe is the second animal of
        // hunting_day, and walked in the trail is the same 290 as the distance there.
        cycle.exploration().record.set(
            "hunting", Dict{{"weapon", 5},
                            {"phase", "alert"},
                            {"seq", 2},
                            {"kills", 1},
                            {"shots", 3},
                            {"ready_at", 12000},
                            {"deadline", 0},
                            {"animal", "roe"},
                            {"health", 20},
                            {"message", "命中 · 伤害28"},
                            {"time", Dict{{"at", 12000}, {"stamp", 90000}, {"paused", true}}},
                            {"wounds", Dict{{"hits", 1}, {"body", 1}, {"rough", false}, {"precise", false}}},
                            {"pelt_rules", 1},
                            {"pelt_roll", 40},
                            {"marks", List{Dict{{"zone", "heart"}, {"offset", Point{0.1f, -0.2f}}}}},
                            {"volley", false},
                            {"dead_eye", moment},
                            {"trail", trail}});
    }

    // Issued on day 7 and due on day 10, so it still runs today. The single line carries the whole
    // need: 3000 in both places, with nothing given yet.
    static Dict _booking() {
        const Dict food{{"kind", "biscuit"},  {"needed", 3000}, {"given", 0},
                        {"category", "food"}, {"mode", "kcal"}, {"durability", 0}};
        return {{"id", "small_7_laozhou"},
                {"customer", "7_1"},
                {"contact", "laozhou"},
                {"kind", "biscuit"},
                {"needed", 3000},
                {"given", 0},
                {"paid", 0},
                {"issued", 7},
                {"due", 10},
                {"tier", "small"},
                {"booking", true},
                {"lines", List{food}}};
    }
    // Not static like the other customer, because it reads _knife; called before the workshop is
    // set up, it would name item 0.
    Dict _mending_customer() const {
        return {{"id", "9_lin"},
                {"name", "林婶"},
                {"contact", "linlan"},
                {"budget", 80},
                {"trade_role", "both"},
                {"demand", Dict{{"veg", 2}}},
                {"offers", List()},
                {"repair_attracted", true},
                {"bargain", Trading::new_bargain()},
                {"request", Dict{{"type", "repair"},
                                 {"kind", "knife"},
                                 {"item_uid", _knife},
                                 {"agreed_fee", 12},
                                 {"base_fee", 10},
                                 {"durability", 20},
                                 {"done", false}}}};
    }
    // The bargain has already been accepted over offer a, and its numbers agree: the roll of 9 is
    // below the chance of 10. The stove stands at place 2 of the offers, where the test for old
    // prices looks for it.
    static Dict _selling_customer() {
        const List offers{Dict{{"id", "a"},
                               {"kind", "pistol"},
                               {"quantity", 1},
                               {"price", 90},
                               {"base_price", 80},
                               {"state", Dict{{"loaded", 2}, {"durability", 70}}}},
                          Dict{{"id", "b"},
                               {"kind", "egg"},
                               {"quantity", 3},
                               {"price", 9},
                               {"state", Dict{{"born_day", 8}}}},
                          Dict{{"id", "c"},
                               {"kind", "stove"},
                               {"quantity", 1},
                               {"price", 400},
                               {"state", Dict{{"facility_level", 2}}}}};
        const Dict bargain{{"used", true},
                           {"accepted", true},
                           {"honored", false},
                           {"mode", "buy"},
                           {"lines", List{Dict{{"id", "a"}}}},
                           {"roll", 9},
                           {"chance", 10}};
        return {{"id", "9_2"},
                {"name", "阿福"},
                {"sold_today", Dict{{"scrap", Dict{{"units", 2}, {"paid", 9}}}}},
                {"budget", 0},
                {"demand", Dict()},
                {"offers", offers},
                {"bargain", bargain},
                {"price_rules", Dict{{"market", "food"}, {"favorite", "egg"}, {"premium", 50}}}};
    }

    Int _knife = 0;
};

// The same with the player in the town. His bag, the knife in his hand and his vest are insured, and a
// bandage out of the bag lies on the ground.
inline Value insured_outing(const Value& world) {
    // Works on a shop of its own, so the world passed in stays as it was and the caller gets a new
    // one.
    Shop shop;
    EXPECT_EQ(shop.cycle.restore(SaveSnapshot(world)), "");
    Exploration& outing = shop.cycle.exploration();
    const Int bag = shop.state.first_of("bag"), bandage = shop.state.first_of("bandage");
    EXPECT_EQ(outing.depart(bag, "morning", "market", true), "");
    EXPECT_EQ(outing.abandon_loot(), "");
    const Dict drag{{"source", "bag"}, {"target", "finds"}, {"uid", bandage}, {"cell", Cell(0, 0)}};
    EXPECT_EQ(outing.transfer_search(drag), "");
    ExplorationStages::sync(outing);
    // Taken last, after the transfer and the sync, so that the bandage on the ground is part of
    // the world that is returned.
    return shop.cycle.snapshot().world();
}
