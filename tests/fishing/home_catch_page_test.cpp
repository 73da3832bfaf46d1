/*
 * Drives the page that shows the catch at home, by pressing its buttons and then reading the game
 * state. Fish come from two places, the pending one in the fishing profile and those in the catch
 * grid, and each has its own buttons. The test is one long story: the fish packed in the second
 * part is the one inspected at the end.
 */
#include "screens/fishing/home_catch_page.h"

#include "counter/open_shop.h"
#include "engine/button.h"
#include "engine/label.h"
#include "rules/fishing/fish_stats.h"
#include "rules/fishing/fishing_capacity.h"
#include "rules/fishing/fishing_profile.h"
#include "screens/kit/exploration_confirmation.h"

namespace {

// He is back from the lake: one fish on his hook, which found no room there, and two at home.
struct HomeCatch : ClosedShop {
    HomeCatch() {
        FishingProfile::edit(game->state) = FishingProfile::initial(true);
        // The grid has to exist before the fish are added, and they have to lie there before the
        // page opens.
        game->state.inventories.set(FishingCapacity::CATCH_GRID,
                                    Dict{{"size", Cell(8, 6)}, {"kind", "fishing_catch"}, {"owner", 0}});
        big = add_fish("crucian", 1500, 1);
        add_fish("clownfish", 100, 2);
        HomeCatchPage::open(front());
        wait(0.1);
    }

    // A fish on the hook is a record in the profile with keys of its own; the grid holds items
    // whose state names the same things differently.
    static Dict caught(const std::string& id, Int grams, Int serial) {
        return {{"uid", serial},     {"id", id},
                {"weight_g", grams}, {"length_cm", FishStats::length_for(id, grams)},
                {"quality", "鲜活"}, {"day", 1}};
    }
    Int add_fish(const std::string& id, Int grams, Int serial) {
        const Dict fish{{"species_id", id},
                        {"fish_mass_g", grams},
                        {"length_cm", 20.0},
                        {"catch_id", serial},
                        {"catch_day", 1}};
        const std::string grid = FishingCapacity::CATCH_GRID;
        return game->state.add_item("fresh_fish", grid,
                                    game->state.first_space("fresh_fish", grid, false, 0, fish), 1, fish);
    }
    void leave_on_hook(const Dict& fish) {
        FishingProfile::edit(game->state)["pending"] = fish;
        // The record was written past the page, so the state announces the change and a short wait
        // lets the page follow.
        game->state.changed();
        wait(0.1);
    }

    HomeCatchPage* page() { return game->find_below<HomeCatchPage>("FishingMenu"); }
    void press(const std::string& name) {
        auto* button = game->find_below<Button>(name);
        // A missing button ends only this helper, not the test that called it.
        ASSERT_TRUE(button) << name;
        button->press();
        wait(0.5);
    }
    std::string status() { return page()->find_below<Label>("FishingMenuStatus")->text(); }
    const Value& item(Int uid) { return game->state.item(uid); }

    Int big = 0;
};

}  // namespace

TEST_F(HomeCatch, CutsPacksAndReleasesWhatWasCaught) {
    // Buttons for a fish in the grid carry its uid in their names.
    press("ProcessFish_" + std::to_string(big));
    EXPECT_EQ(status(), "鱼已处理，鱼肉按重量入库。");
    EXPECT_TRUE(item(big).is_nothing());
    EXPECT_GT(game->state.first_of("meat_large"), 0);

    leave_on_hook(caught("crucian", 800, 3));
    // The fish on the hook is no item yet. It will get the next free uid, so that number is noted
    // before the button is pressed.
    const Int packed = game->state.next_uid;
    press("StoreCatch");
    EXPECT_EQ(status(), "鱼已收进背包。");
    EXPECT_EQ(game->state.inventory_kind(item(packed)["inventory"]), "bag");
    // The big fish was cut up, so the clownfish alone is left; packing the one from the hook
    // doesn't touch it.
    EXPECT_EQ(game->state.contents(FishingCapacity::CATCH_GRID).size(), 1u);  // the other stays

    leave_on_hook(caught("crucian", 700, 4));
    press("ReleaseCatch");
    EXPECT_FALSE(FishingProfile::record(game->state)["pending"].empty());  // he is asked first
    game->find_below<ExplorationConfirmation>("ConfirmRelease")->accept();
    wait(0.5);
    EXPECT_TRUE(FishingProfile::record(game->state)["pending"].empty());

    // This button empties the grid itself, where StoreCatch took only the fish from the hook.
    press("FishingStoreCatch");
    EXPECT_TRUE(game->state.contents(FishingCapacity::CATCH_GRID).empty());
    press("InspectFish_" + std::to_string(packed));
    // Inspecting closes the page and leaves the fish selected in the shop behind it.
    EXPECT_FALSE(page());
    EXPECT_EQ(front().selected_uid, packed);
}
