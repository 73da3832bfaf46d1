// Rods, bait and tackle at home and outside.
#include "angler.h"
#include "rules/fishing/career_state.h"
#include "rules/fishing/fishing_bait.h"
#include "rules/fishing/fishing_chum.h"
#include "rules/fishing/fishing_loadout.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/fishing/fishing_station.h"

namespace {

// Does everything through the same named actions as the game, whose answer is empty on success and
// otherwise the refusal. The tests then look at the items and the profile to see where bait and
// tackle have gone.
struct FishingGearTest : Angler {
    std::string load(Int bait) { return act("fishing_load_bait", Dict{{"rod", rod}, {"bait", bait}}); }
    std::string fit(const char* id, Int slot) {
        return act("fishing_fit_tackle", Dict{{"id", id}, {"slot", slot}});
    }
    // Also where nothing new would go: a box in a bag keeps what was in it.
    void put(Int uid, const std::string& inventory) {
        // The item is copied before it is erased, since the copy is all that is left to store
        // again under the same uid.
        Value item = state.item(uid);
        item.set("inventory", inventory);
        state.erase_item(uid);
        state.store_item(item);
    }
    std::string on_rod() { return FishingBait::item(state, rod)["kind"]; }
    Int units(const char* kind) { return state.units_of(kind); }
};

}  // namespace

TEST_F(FishingGearTest, loads_tops_up_and_exchanges_bait) {
    const Int worms = add("fishing_bait", 95);
    EXPECT_EQ(load(worms), "");
    // The rod starts with 10 worms and holds 99, so 89 of the 95 go in and 6 stay.
    EXPECT_EQ(bait_on_rod(), 99);
    EXPECT_EQ(quantity(worms), 6);
    EXPECT_EQ(load(worms), "鱼饵位已经装满。");

    // What comes off tops up what there is before it takes a cell of its own.
    const Int red = add("fishing_bait_redworm", 5), more = add("fishing_bait", 30, in_bag());
    // The 99 worms come off: 69 fill the 30 in the bag up to 99, and the other 30 join the 6 at
    // home, which makes 36. The 5 red worms are counted on the rod.
    EXPECT_EQ(load(red), "");
    EXPECT_EQ(on_rod(), "fishing_bait_redworm");
    EXPECT_EQ(quantity(more), 99);
    EXPECT_EQ(quantity(worms) + units("fishing_bait_redworm"), 36 + 5);

    // Merely taken out it stays together.
    EXPECT_EQ(act("fishing_unload_bait", rod), "");
    // The red worms come back as the same item into the bag they were taken from, so a uid held
    // elsewhere stays good.
    EXPECT_EQ(state.item(red)["inventory"], in_bag());
    EXPECT_EQ(act("fishing_unload_bait", rod), "鱼饵位是空的。");
    // Nothing is lost on the way: 10 + 95 + 30 worms.
    EXPECT_EQ(units("fishing_bait"), 135);
}

TEST_F(FishingGearTest, keeps_bait_on_the_rod_that_has_no_room_elsewhere) {
    const Int red = add("fishing_bait_redworm", 5, in_bag());
    go_fishing();  // he has only his bag
    fill(in_bag());
    // A refused unloading changes nothing, which the next step relies on: the 10 worms must still
    // be on the rod.
    EXPECT_EQ(act("fishing_unload_bait", rod), "库存没有空间取回鱼饵，鱼饵仍留在竿内。");
    EXPECT_EQ(load(red), "");  // the new bait goes in first, and leaves its cell to the old
    EXPECT_EQ(on_rod(), "fishing_bait_redworm");
    EXPECT_EQ(units("fishing_bait"), 10);
}

TEST_F(FishingGearTest, keeps_the_casts_that_are_left_in_tackle) {
    add("fishing_cork");
    add("fishing_long_float");
    add("fishing_sinker");
    // There are two slots, 0 and 1. The refusals that follow are one for each cause: no such slot,
    // nothing to fit, a slot in use, and a second float.
    EXPECT_EQ(fit("cork", 2), "请选择强化格。");
    EXPECT_EQ(fit("fast_reel", 0), "没有可安装的配件。");
    ASSERT_EQ(fit("cork", 0), "");
    EXPECT_EQ(fit("sinker", 0), "先卸下这个格子里的配件。");
    EXPECT_EQ(fit("long_float", 1), "两种浮漂不能同时安装，请先卸下另一件浮漂。");
    // Fitting uses up the item; from here on the cork exists only as a mark on the rod with its
    // casts.
    EXPECT_EQ(units("fishing_cork"), 0);

    // The last one that came off goes on first.
    for (const Int left : {5, 12}) {
        // Two worn corks end up in store, first one with 5 casts left and then one with 12.
        // Between them a new cork has to go on, and it does so only while the stored one is hidden
        // from the count.
        state.edit_item(rod)["state"]["fishing_tackle_uses"][0] = left;
        ASSERT_EQ(act("fishing_remove_tackle", 0), "");
        if (left == 5) {
            add("fishing_cork");
            edit_profile()["supplies"]["cork"] = 0;  // as if it had gone: now a new one goes on
            ASSERT_EQ(fit("cork", 0), "");
            edit_profile()["supplies"]["cork"] = 1;
        }
    }
    EXPECT_EQ(CareerState(cycle).tackle_count("cork"), 2);
    EXPECT_EQ(profile()["stored_cork_uses"], 5);
    ASSERT_EQ(fit("cork", 1), "");
    // The cork with 12 casts came off last and goes on first. Taking it off and fitting it again
    // must not make it new or swap it for the other.
    EXPECT_EQ(CareerState(cycle).uses(1), 12);
    ASSERT_EQ(act("fishing_remove_tackle", 1), "");
    ASSERT_EQ(fit("cork", 1), "");
    EXPECT_EQ(CareerState(cycle).uses(1), 12);
    // One is still stored, the cork with 5 casts, while the other is on the rod.
    EXPECT_EQ(profile()["tackle_storage"]["cork"].size(), 1);
}

TEST_F(FishingGearTest, bait_and_a_float_make_a_rod_better) {
    struct Worth {
        double window, rare, rarer;
    };
    // The career state is made anew for each measurement, so it reads the rod as it is at that
    // moment.
    const auto worth = [this] {
        const CareerState now(cycle);
        return Worth{now.window_size(), now.rare_rate(), now.rare_rate_for(1.5)};
    };
    const Worth with_worms = worth();
    EXPECT_GT(with_worms.rarer, with_worms.rare);
    add("fishing_cork");
    ASSERT_EQ(fit("cork", 0), "");
    EXPECT_GT(worth().window, with_worms.window);
    // The cork comes off before the bait, so that the last comparison differs from the first by
    // the bait alone.
    ASSERT_EQ(act("fishing_remove_tackle", 0), "");
    ASSERT_EQ(act("fishing_unload_bait", rod), "");
    EXPECT_LT(worth().window, with_worms.window);
}

TEST_F(FishingGearTest, reaches_further_for_tackle_and_chum_than_for_bait) {
    const Int box = add("food_box"), worms = add("fishing_bait", 3), cork = add("fishing_cork"),
              red = add("fishing_bait_redworm", 2);
    put(cork, state.inner_id(box));
    put(red, state.inner_id(box));
    put(box, in_bag());
    EXPECT_EQ(FishingBait::available(FishingReach(cycle)).size(), 2u);
    cycle.exploration().record.set("status", "route");  // as if he had left with all this
    cycle.exploration().record.set("bag", bag);
    const FishingReach reach(cycle);
    // On the way the worms at home are out of reach. The red worms in the box are within reach,
    // yet bait isn't taken out of a box, while tackle is.
    EXPECT_TRUE(FishingBait::available(reach).empty());
    EXPECT_EQ(RodTackle::sources(reach, "cork"), std::vector{cork});
    EXPECT_TRUE(reach.has_inside(state.item(red)) && !reach.has_inside(state.item(worms)));
    state.edit_item(box)["state"]["locked"] = true;
    // A locked box shuts off its contents for tackle too; the reach is made again to see the
    // change.
    EXPECT_TRUE(RodTackle::sources(FishingReach(cycle), "cork").empty());
}

TEST_F(FishingGearTest, throws_the_cheapest_bait_into_the_water) {
    EXPECT_EQ(act("fishing_chum"), "请先通过大地图前往湖湾钓鱼点，抵达后才能钓鱼。");
    add("fishing_bait_redworm", 4, in_bag());
    // With 3 worms on the rod and 4 red worms in the bag, a throw of five takes the 3 cheaper ones
    // first, even off the rod, and then 2 red ones. That leaves 2.
    state.edit_item(FishingBait::item(state, rod)["uid"].whole())["quantity"] = 3;
    go_fishing();
    ASSERT_EQ(act("fishing_chum"), "");
    EXPECT_EQ(FishingChum::receipt(profile()), "打窝已扣除：蚯蚓饵 ×3、红虫饵 ×2");
    EXPECT_EQ(units("fishing_bait"), 0);
    EXPECT_EQ(act("fishing_chum"), "这一竿已经打过窝了。");
    ASSERT_EQ(act("fishing_cast"), "");
    // The cast uses up the mark, and only then may he throw bait again. This time just 2 are left,
    // and it is five or nothing.
    EXPECT_FALSE(profile().has("chum"));
    EXPECT_EQ(act("fishing_chum"), "可用鱼饵不足5个，未扣除。");
    EXPECT_EQ(units("fishing_bait_redworm"), 2);
}

TEST_F(FishingGearTest, takes_the_chosen_rod_along) {
    const Int other = add("fishing_rod_forest");
    // Having rods at home isn't enough: one has to be chosen and lie in the bag he takes.
    EXPECT_FALSE(FishingLoadout::ready_for_trip(state, bag, "walk"));
    EXPECT_EQ(act("fishing_choose_rod", Dict{{"rod", rod}, {"bag", bag}}), "");
    EXPECT_TRUE(FishingLoadout::ready_for_trip(state, bag, "walk"));
    EXPECT_EQ(act("fishing_choose_rod", Dict{{"rod", other}, {"bag", bag}}), "");
    EXPECT_EQ(state.item(other)["inventory"], in_bag());
    EXPECT_EQ(act("fishing_open_rod", rod), "");  // looked at, and so chosen
    EXPECT_EQ(FishingRods::selected(state), rod);
    // The rod is still the chosen one but lies at home again, so he isn't ready.
    EXPECT_EQ(state.move_item(rod, "shop", state.first_space("fishing_rod_riverwatch", "shop"), false), "");
    EXPECT_FALSE(FishingLoadout::ready_for_trip(state, bag, "walk"));
    go_to(FishingStation::PLACE_ID);
    EXPECT_EQ(act("fishing_open_rod", rod), "鱼竿不在当前可用的背包或家中库存。");
    EXPECT_EQ(FishingLoadout::entry_error(cycle), "还没有装备随身鱼竿，请在装备里的「鱼竿」中选择。");
    // Out there only a rod that he carries can be chosen, and the other one is still in his bag.
    EXPECT_EQ(act("fishing_choose_rod", Dict{{"rod", other}, {"bag", bag}, {"keep_carried", true}}), "");
    EXPECT_EQ(FishingLoadout::entry_error(cycle), "");
}

// Once a rod was a mark in the profile, and bait a number.
TEST_F(FishingGearTest, brings_the_gear_of_the_first_shops_up_to_date) {
    // The rod of the fixture goes first, or it would stand beside those made from the old marks.
    state.remove_item_tree(rod);
    state.inventories.edit("shop")["fishing_profile"] = Dict{{"version", 1},
                                                             {"next_id", 4},
                                                             {"rods", Dict{{"riverwatch", 1}, {"forest", 1}}},
                                                             {"equipped", "forest"},
                                                             {"attachments", Dict{{"riverwatch", "cork"}}},
                                                             {"riverwatch_tackle_uses", 0},
                                                             {"supplies", Dict{{"bait", 500}}},
                                                             {"bait_enabled", true}};
    EXPECT_TRUE(FishingRods::is_old(state) && FishingBait::is_old(state));
    // Choosing a rod before the gear is brought up to date must leave the old marks alone, as the
    // migration makes the rods from them.
    EXPECT_EQ(act("fishing_choose_rod", Dict{{"rod", 0}, {"bag", bag}}), "");  // takes no mark away
    ASSERT_EQ(act("fishing_migrate"), "");
    const Int forest = state.first_of("fishing_rod_forest"), first = state.first_of("fishing_rod_riverwatch");
    EXPECT_EQ(FishingRods::selected(state), forest);
    EXPECT_EQ(state.item(first)["state"]["fishing_tackle_slots"], (List{"cork", ""}));
    // The old record has the cork fitted with 0 casts left. A fitted piece needs at least one, so
    // it gets 1.
    EXPECT_EQ(state.item(first)["state"]["fishing_tackle_uses"], (List{1, 0}));
    EXPECT_EQ(FishingBait::item(state, forest)["quantity"], 99);
    // Of the 500 old units 99 go onto the equipped rod and the rest into stock, with none lost.
    EXPECT_EQ(units("fishing_bait"), 500);
    EXPECT_FALSE(FishingRods::is_old(state) || FishingBait::is_old(state));
    EXPECT_FALSE(profile().has("riverwatch_tackle_uses") || profile().has("bait_enabled"));
}

TEST(FishingRods, judges_a_saved_rod) {
    const auto error = [](const List& slots, const List& uses) {
        return FishingRods::item_error(
            Dict{{"kind", "fishing_rod_forest"},
                 {"quantity", 1},
                 {"state", Dict{{"fishing_tackle_slots", slots}, {"fishing_tackle_uses", uses}}}});
    };
    EXPECT_EQ(error({"cork", "sinker"}, {20, 1}), "");
    EXPECT_EQ(error({"cork", "long_float"}, {20, 1}), "同一鱼竿不能重复安装同类配件。");
    // Slot and casts must agree: an empty slot has 0, a cork 1 to 20, and a name that isn't tackle
    // is refused whatever its number.
    for (const auto& [slots, uses] : {std::pair(List{"", "sinker"}, List{3, 5}),
                                      {List{"cork", ""}, List{21, 0}},
                                      {List{"cork", ""}, List{0, 0}},
                                      {List{"net", ""}, List{1, 0}}})
        EXPECT_EQ(error(slots, uses), "鱼竿配件次数无效。") << uses[0].whole();
    // Both slots have to be there, even if one is empty.
    EXPECT_EQ(error({"cork"}, {20}), "鱼竿强化格无效。");
}
