// Work at the stations as a window does it: previewed, confirmed, saved.
#include "rules/facilities/station_actions.h"

#include "day/first_day.h"
#include "rules/facilities/production.h"
#include "rules/facilities/repair.h"

namespace {

// Lets the tests work the stations through the same cycle and store, while `state` refers straight
// to the shop's state, so a test can change things behind a plan's back.
struct StationActionsTest : FirstDay {
    GameState& state = shop.state;

    // A grid of 12 by 20 cells leaves room for the stations and goods which the tests lay in the
    // shop.
    StationActionsTest() { state.inventories.edit("shop")["size"] = Cell(12, 20); }
    // Takes the first free cell of the inventory. A uid that isn't above 0 fails the expectation,
    // but the test runs on with it.
    Int add(const std::string& kind, const std::string& inventory = "shop", Int quantity = 1,
            const Dict& properties = {}) {
        const Int uid =
            state.add_item(kind, inventory, state.first_space(kind, inventory), quantity, properties);
        EXPECT_GT(uid, 0) << kind;
        return uid;
    }
    std::string produce(const Value& plan) { return StationActions::produce(cycle, *store, plan); }
    std::string fill(Int station, const std::string& recipe, Int count = 1) {
        return StationActions::quick_add(cycle, *store, station, recipe, count);
    }
    // The plan describes the state at the moment of the call. Keeping it and handing it to
    // `produce` later is how a test plays a player who confirms what he saw earlier.
    Dict plan(Int station, const std::string& recipe, Int count = 1) {
        return Production::preview(state, station, recipe, count);
    }
};

}  // namespace

TEST_F(StationActionsTest, a_stale_plan_is_refused) {
    const Int bench = add("processing_bench");
    add("metal_waste", "shop", 5);
    add("fuel", "shop", 2);
    EXPECT_EQ(fill(bench, "smelt"), "");
    const Dict seen = plan(bench, "smelt");
    EXPECT_EQ(seen["error"], "");
    // One more thing inside the bench is enough to make the plan in `seen` stale, although it was
    // free of errors when it was made.
    add("scrap", state.inner_id(bench));
    EXPECT_EQ(produce(seen), "台内材料或配方已变化，请重新查看后确认。");
    ASSERT_EQ(cycle.open_shop(), "");
    // The plan is fresh here, so the refusal comes from the open shop alone. After closing, the
    // same call succeeds with the scrap still added.
    EXPECT_EQ(produce(plan(bench, "smelt")), "请在清晨或关店后回到店内加工。");
    EXPECT_EQ(fill(bench, "smelt"), "请在清晨或关店后回到店内补料。");
    ASSERT_EQ(cycle.close_shop(), "");
    EXPECT_EQ(produce(plan(bench, "smelt")), "");
    EXPECT_EQ(loaded()["items"], state.items());
    EXPECT_EQ(state.units_of("metal_ingot"), 1);
}

TEST_F(StationActionsTest, every_station_is_filled_and_worked_alike) {
    struct {
        const char *station, *recipe, *product;
        std::vector<const char*> goods;
    } const CASES[] = {
        {"workbench", "wood_club", "wood_club", {"wood", "wood"}},
        {"boiler", "boil", "water", {"raw_water", "raw_water", "fuel"}},
        {"stove", "baked_potato", "baked_potato", {"potato", "fuel"}},
        {"processing_bench", "betel", "loose_betel", {"fresh_betel", "fresh_betel"}},
    };
    for (const auto& c : CASES) {
        const Int station = add(c.station), before = state.units_of(c.product);
        // The goods lie in the shop, not in the station: `fill` has to bring them in before `plan`
        // can find them there.
        for (const char* kind : c.goods) add(kind);
        EXPECT_EQ(fill(station, c.recipe), "") << c.station;
        EXPECT_EQ(produce(plan(station, c.recipe)), "") << c.station;
        EXPECT_GT(state.units_of(c.product), before) << c.station;
    }
}

TEST_F(StationActionsTest, a_repair_is_confirmed_as_seen) {
    const Int bench = add("repair_bench"),
              machete = add("machete", state.inner_id(bench), 1, {{"durability", 40}});
    EXPECT_EQ(StationActions::quick_add_repair_materials(cycle, *store, machete), "");
    const Dict seen = cycle.repair().preview(machete);
    // Wear going from 40 to 30 makes the preview stale. Putting 40 back makes the very same
    // preview valid again, so it is the content that counts, not whether something was touched.
    state.edit_item(machete)["state"]["durability"] = 30;
    EXPECT_EQ(StationActions::repair_weapon(cycle, *store, machete, seen),
              "维修物品或材料已变化，请重新查看后确认。");
    state.edit_item(machete)["state"]["durability"] = 40;
    EXPECT_EQ(StationActions::repair_weapon(cycle, *store, machete, seen), "");
    EXPECT_EQ(state.item(machete)["state"]["durability"], 100);
}

TEST_F(StationActionsTest, the_morning_tells_of_a_finished_brew) {
    const Int brewery = add("brewery");
    for (int i = 0; i < 3; ++i) add("grain", state.inner_id(brewery));
    add("water", state.inner_id(brewery));
    EXPECT_EQ(StationActions::blueprint_action(cycle, *store, "brew_start", brewery, "rice"), "");
    // The brew needs two ends of day: the first report must not mention it yet, the second must.
    EXPECT_EQ(cycle.finish_day(*store), "");
    EXPECT_FALSE(cycle.morning_report.contains("一桶米酒酿好了，回酿造台收一下。"));
    EXPECT_EQ(cycle.finish_day(*store), "");
    EXPECT_TRUE(cycle.morning_report.contains("一桶米酒酿好了，回酿造台收一下。"));
    EXPECT_EQ(StationActions::blueprint_action(cycle, *store, "brew_collect", brewery), "");
    EXPECT_EQ(state.units_of("rice_wine"), 2);
}
