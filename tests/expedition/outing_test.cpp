// Going out, step by step, with a restart after each of them.
#include "new_shop_outing.h"
#include "rules/expedition/exploration_stages.h"

namespace {

TEST_F(NewShopOuting, leads_to_finds_a_fight_and_home) {
    hold("small_knife");
    ASSERT_EQ(act("depart", trip("homes", true)), "");
    EXPECT_EQ(outing()["insurance"]["premium"], 19);
    EXPECT_EQ(state().minute, 450);
    EXPECT_EQ(player().stamina, 90);
    EXPECT_EQ(outing()["status"], "route");

    search_all();
    EXPECT_EQ(state().minute, 480);
    EXPECT_EQ(player().stamina, 80);
    for (const char* kind : {"pistol", "ammo", "medkit"}) EXPECT_TRUE(found().contains(kind)) << kind;
    ASSERT_EQ(act("collect_all"), "");
    const Value first_room = outing()["journeys"]["homes"]["rooms"]["1"];

    ASSERT_EQ(act("advance", outing()["path"][1]), "");
    EXPECT_EQ(state().minute, 540);
    EXPECT_EQ(player().stamina, 60);
    ASSERT_EQ(outing()["status"], "combat");

    set([](Shop& shop) { shop.cycle.exploration().record.edit("battle")["health"] = 1; });
    fight_to_the_end();
    EXPECT_EQ(outing()["result"]["outcome"], "defeated");
    EXPECT_EQ(player().health, 30);
    EXPECT_EQ(state().item(first("small_knife"))["inventory"], "hands");
    EXPECT_TRUE(state().contents(state().inner_id(first("bag"))).empty());

    ASSERT_EQ(act("depart", trip("homes")), "");
    EXPECT_EQ(ExplorationStages::stage(town()), 2);
    EXPECT_EQ(outing()["status"], "combat");
    EXPECT_EQ(outing()["journeys"]["homes"]["rooms"]["1"], first_room);
}

}  // namespace
