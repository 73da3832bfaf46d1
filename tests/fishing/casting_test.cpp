#include "rules/fishing/casting.h"

#include <map>

#include "angler.h"
#include "rules/fishing/career_state.h"
#include "rules/fishing/estuary_balance.h"
#include "rules/fishing/fishing_station.h"
#include "rules/items/item_values.h"

namespace {

struct CastingTest : Angler {
    CastingTest() { go_fishing(); }

    Cast cast(const Value& order = {}) {
        EXPECT_EQ(act("fishing_cast", order), "");
        return Cast::last(state);
    }
    Landing land(const Value& caught) {
        EXPECT_EQ(act("fishing_land", caught), "");
        return Landing::last(state);
    }
    static Dict order(const char* species, Int grams) { return {{"species", species}, {"weight_g", grams}}; }
    // Rested, and without a save.
    Cast draw() {
        cycle.survival().stamina = 100;
        EXPECT_EQ(Cast::carry_out(cycle, {}), "");
        return Cast::last(state);
    }
};

}  // namespace

TEST_F(CastingTest, takes_strength_bait_and_a_use_of_the_tackle) {
    add("fishing_cork", 1, in_bag());
    ASSERT_EQ(act("fishing_fit_tackle", Dict{{"id", "cork"}, {"slot", 1}}), "");
    const Int stamina = cycle.survival().stamina;

    const Cast first = cast(order("crucian", 1500));
    EXPECT_EQ(first.caught["weight_g"], 1500);
    EXPECT_EQ(first.caught["length_cm"], 42.9);
    EXPECT_DOUBLE_EQ(first.window, 0.052 + 0.006 + 0.002);
    EXPECT_EQ(first.tackle, std::vector<std::string>{"cork"});
    EXPECT_EQ(cycle.survival().stamina, stamina - 10);
    EXPECT_EQ(bait_on_rod(), 9);
    EXPECT_EQ(CareerState(cycle).uses(1), 19);
    EXPECT_EQ(profile()["next_id"], 3);  // the fish in the tank was the first

    // The last worm and the last use of a piece still count for this fish.
    state.edit_item(rod)["state"]["fishing_tackle_uses"][1] = 1;
    state.edit_item(state.contents(state.inner_id(rod))[0]["uid"].whole())["quantity"] = 1;
    const Cast last = cast();
    EXPECT_DOUBLE_EQ(last.window, 0.060);
    EXPECT_EQ(last.tackle, std::vector<std::string>{"cork"});
    EXPECT_EQ(CareerState(cycle).attachment(1), "");
    EXPECT_TRUE(state.contents(state.inner_id(rod)).empty());
    EXPECT_DOUBLE_EQ(cast().window, 0.052);  // a bare hook is good enough
}

TEST_F(CastingTest, lands_a_fish_in_the_creel_in_one_step) {
    edit_profile().erase("next_id");  // as some old shops lack it
    const Landing landing = land(cast(order("crucian", 1500)).caught);
    EXPECT_TRUE(landing.is_stored && landing.is_personal_best && landing.earned == 1);
    ASSERT_EQ(state.contents("fishing_catch").size(), 1u);
    EXPECT_EQ(state.contents("fishing_catch")[0]["state"]["fish_mass_g"], 1500);
    EXPECT_EQ(profile()["weight_records"]["crucian"], 1500);
    EXPECT_FALSE(land(cast(order("crucian", 1200)).caught).is_personal_best);

    // One without room waits, and nobody casts meanwhile.
    for (int fish = 2; fish < 24; ++fish) add_fish("crucian", 100, "fishing_catch");
    const Landing late = land(cast().caught);
    EXPECT_EQ(late.obstacle, "鱼篓已满24条，这条鱼仍保留；请先整理鱼获。");
    EXPECT_EQ(act("fishing_cast"), "先把刚钓到的鱼收进鱼篓，或将它放生。");
    EXPECT_EQ(act("fishing_collect", state.inner_id(bag)), "");
    EXPECT_EQ(act("fishing_queue"), "");
    EXPECT_TRUE(Landing::last(state).is_stored && profile()["pending"].empty());

    // At home it is put away with what he has found, unlike his rod.
    EXPECT_EQ(act("return"), "");
    for (const Value& carried : state.contents(in_bag()))
        EXPECT_EQ(carried["state"]["unload_keep"], carried["kind"] == "fresh_fish" ? 0 : 1);
}

TEST_F(CastingTest, refuses_with_a_reason_and_then_takes_nothing) {
    const Value before = cycle.snapshot().world();
    fill_disk();
    EXPECT_EQ(act("fishing_cast"), "无法写入存档，进度尚未保存。");
    EXPECT_TRUE(cycle.snapshot().world() == before);

    cycle.survival().stamina = 9;
    EXPECT_EQ(act("fishing_cast"), "体力不足10点，请补充体力后再抛竿。");
    state.edit_item(bag)["state"]["locked"] = false;
    edit_profile()["equipped_rod_uid"] = 0;
    EXPECT_EQ(act("fishing_cast"), "还没有装备随身鱼竿，请在装备里的「鱼竿」中选择。");
    state.remove_item_tree(rod);
    EXPECT_EQ(act("fishing_cast"), "没带鱼竿，钓不了鱼。家里有就装进背包，没有就去老韩渔具铺买。");
    cycle.exploration().return_home();
    EXPECT_EQ(act("fishing_cast"), "请先通过大地图前往湖湾钓鱼点，抵达后才能钓鱼。");
}

TEST_F(CastingTest, begins_with_small_fish) {
    const auto heaviest = [&](Int next_id) {
        Int most = 0;
        for (int casts = 0; casts < 40; ++casts) {
            edit_profile()["next_id"] = next_id;
            const Cast one = draw();
            EXPECT_FALSE(FishStats::species(one.caught["id"]).is_rare() && next_id < 6);
            most = std::max(most, one.caught["weight_g"].whole());
        }
        return most;
    };
    EXPECT_LE(heaviest(1), 600);
    EXPECT_LE(heaviest(5), 1500);
    EXPECT_GT(heaviest(6), 1500);
}

TEST_F(CastingTest, finds_the_fish_that_the_fisherman_looks_for) {
    const auto found = [&] {
        int found = 0;
        for (int casts = 0; casts < 60; ++casts) {
            state.edit_item(state.contents(state.inner_id(rod))[0]["uid"].whole())["quantity"] = 9;
            found += draw().caught["id"] == "spotted_scat";
        }
        return found;
    };
    EXPECT_EQ(found(), 0);
    const Int special = add("fishing_bait_han_special", 9, in_bag());
    ASSERT_EQ(act("fishing_load_bait", Dict{{"rod", rod}, {"bait", special}}), "");
    EXPECT_EQ(found(), 0);  // nobody has asked for it
    state.inventories.edit("shop")["fishing_bond"] =
        Dict{{"version", 2},        {"target_species", "spotted_scat"},
             {"started_day", 1},    {"visit_due", 4},
             {"batch", 1},          {"bait_left", 0},
             {"bait_ready", true},  {"bait_due", 4},
             {"completed_day", 0},  {"rod_presented", false},
             {"rod_claimed", false}};
    EXPECT_NEAR(found(), 51, 8);
}

// What a cast is worth on average decides whether better gear pays.
TEST(CatchDraw, is_worth_more_with_better_gear_and_chum) {
    const auto worth = [](const char* place, const char* rod, bool has_chum) {
        Random chance(3);
        const std::vector<FishSpecies> pool = EstuaryBalance::pool(place);
        double sum = 0;
        constexpr int DRAWS = 10000;
        for (int draw = 0; draw < DRAWS; ++draw) {
            const FishSpecies& fish =
                *EstuaryBalance::draw_species(pool, RodStats::info(rod), has_chum ? 4 : 1, chance);
            const Int grams = EstuaryBalance::roll_weight(fish, place, has_chum, chance);
            EXPECT_TRUE(grams >= fish.min_weight_g && grams <= fish.max_weight_g);
            sum += ItemValues::fish_value(fish.id, grams);
        }
        return sum / DRAWS;
    };
    EXPECT_NEAR(worth("fishing_station", "riverwatch", false), 54, 3);
    EXPECT_NEAR(worth("fishing_station", "riverwatch", true), 143, 7);
    EXPECT_NEAR(worth("sunken_bay", "salvage", false), 261, 20);
    EXPECT_NEAR(worth("sunken_bay", "salvage", true), 594, 40);
}

TEST(CatchDraw, has_something_gentle_for_the_first_cast) {
    for (const FishSpecies& fish : EstuaryBalance::pool("fishing_station"))
        if (!fish.is_rare() && fish.min_weight_g <= 600) return;
    FAIL() << "The first cast at the lake finds no fish of 600 g that is not rare.";
}
