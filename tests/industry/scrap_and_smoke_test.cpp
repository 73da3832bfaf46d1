// Sealed boxes from the scrap station, and the trade in tobacco that once was one in repairs.
#include "park_owner.h"
#include "rules/day/explore_action.h"
#include "rules/expedition/nearby_loot.h"
#include "rules/industry/salvage_box.h"
#include "rules/industry/scrap_station.h"
#include "rules/industry/smoke_business.h"
#include "rules/items/item_catalog.h"

// Twelve things on each of 300 days make 3600, enough to hold the share of metal waste to 23
// percent give or take two, that is 756 to 900 pieces. The same three arguments repeat a haul, and
// changing just the last one gives another.
TEST(ScrapStation, FindsTheSameInTheSameNight) {
    Int things = 0;
    std::map<std::string, Int> found;
    for (Int day = 1; day <= 300; ++day) {
        const std::vector<std::string> haul = ScrapStation::roll(7, day, 1);
        EXPECT_EQ(haul.size(), 12u);
        EXPECT_EQ(haul, ScrapStation::roll(7, day, 1));
        for (const std::string& kind : haul) ++found[kind], ++things;
    }
    EXPECT_EQ(found.size(), 11u);
    EXPECT_NEAR(static_cast<double>(found["metal_waste"]) / static_cast<double>(things), 0.23, 0.02);
    EXPECT_NE(ScrapStation::roll(7, 1, 0), ScrapStation::roll(7, 1, 1));
}

TEST_F(ParkOwner, FindsTheSameInABoxLater) {
    buy_park(0);
    const auto open = [&](Int box) { return explore_action(shop.cycle, store, "opening_use", box); };
    Dict sealed;
    std::string content = "salvage_box";  // the first that is larger than its box
    // Starting with the box itself makes the condition hold at first, so slot 0 is drawn too. The
    // loop ends at the first footprint that differs from the box's and leaves the seal and the
    // content of that slot behind.
    for (Int slot = 0; ItemCatalog::footprint(content) == ItemCatalog::footprint("salvage_box"); ++slot) {
        sealed = SalvageBox::properties(7, 1, 0, slot);
        content = NearbyLoot::draw_reward(sealed["box_seed"].whole(), 1);
    }
    const Int box = put("salvage_box", "shop", 1, sealed), had = state.units_of(content),
              next = state.next_uid;
    // Taken before the floor is filled. Putting it back together with next_uid undoes the filling
    // and keeps the box under its old uid.
    const Value before = state.items();
    fill("shop");
    EXPECT_EQ(open(box), "空间不足，请整理后再打开；盲盒已保留。");
    EXPECT_TRUE(state.has_item(box));
    state.set_items(before);
    state.next_uid = next;
    EXPECT_EQ(open(box), "");
    EXPECT_FALSE(state.has_item(box));
    // What was drawn from the seed beforehand is what comes out, even after a refused attempt.
    EXPECT_EQ(state.units_of(content), had + 1);

    EXPECT_EQ(open(put("salvage_box", WAREHOUSE, 1, {{"box_version", 2}})), "盲盒记录无效，未消耗物品。");
    // The seal is the good one from above, so it is the place inside a bag that refuses.
    EXPECT_EQ(open(put("salvage_box", state.inner_id(state.first_of("bag")), 1, sealed)),
              "请先收货，再打开盲盒。");
}

TEST(SmokeBusiness, SendsThoseHomeWhoWaitForRepairs) {
    const Dict customer{{"id", 9},  // of the first shops
                        {"request", Dict{{"type", "repair"}, {"item_uid", 5}}},
                        {"repair_attracted", true},
                        {"social", Dict{{"last_line", "修好了吗？"}}}};
    const auto world_of = [&](const char* profession, const List& customers, const char* wish) {
        // The knife ties the world together: the customer's request names its uid, its
        // repair_owner is the customer's id as text, and the basket holds it.
        const Dict items{{5, Dict{{"kind", "knife"}, {"state", Dict{{"repair_owner", "9"}}}}},
                         {6, Dict{{"kind", "buy_sign"}, {"state", Dict{{"buy_tags", List{wish}}}}}}};
        const Dict shop{{"opening", Dict{{"id", profession}}}, {"learned_blueprints", List{"crate"}}};
        return Dict{{"inventories", Dict{{"shop", shop}}},
                    {"items", items},
                    {"customers", customers},
                    {"basket", Dict{{5, 1}}}};
    };
    // Another profession without repairs in its wishes gets nothing, not even the revision number.
    Value untouched = world_of("merchant", List(), "food");
    SmokeBusiness::migrate(untouched);
    EXPECT_EQ(untouched, world_of("merchant", List(), "food"));

    Value world = world_of("mechanic", List{customer}, "repair");
    SmokeBusiness::migrate(world);
    const Value& shop = world["inventories"]["shop"];
    EXPECT_EQ(shop["learned_blueprints"], (List{"crate", "premium_cigarette", "brewery"}));
    EXPECT_EQ(shop["smoke_business_revision"], 1);
    EXPECT_FALSE(world["items"].has(5));
    EXPECT_TRUE(world["basket"].empty());
    EXPECT_EQ(world["items"][6]["state"]["buy_tags"], List{""});
    // The customer stays in the shop under the same id, but without request, repair mark or the
    // old last line.
    EXPECT_EQ(world["customers"][0],
              (Dict{{"id", 9},
                    {"request", Dict()},
                    {"social", Dict{{"last_line", "东西我先拿回去了，今天看看别的吧。"}}}}));
}
