// What becomes of a fish: meat, a present, a guest of the tank, or nothing.
#include "angler.h"
#include "rules/fishing/fishing_aquarium.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/fishing/fishing_profile.h"
#include "rules/fishing/fishing_station.h"
#include "rules/items/storage_rules.h"

namespace {

struct CaughtFishTest : Angler {
    const Int tank = state.first_of("aquarium");

    std::string put_in(Int fish) { return act("aquarium_put", Dict{{"tank", tank}, {"fish", fish}}); }
    std::string take_out(Int fish) { return act("aquarium_take", Dict{{"tank", tank}, {"fish", fish}}); }
    // As after the way to the tackle shop.
    void visit(const char* merchant) {
        state.inventories.edit("shop")["merchant_visit"] = Dict{{"merchant", merchant}, {"bag", bag}};
    }
};

}  // namespace

TEST_F(CaughtFishTest, is_cut_into_pieces) {
    const Int fish = add_fish("crucian", 1500);
    ASSERT_EQ(act("fishing_process", fish), "");
    std::multiset<Int> grams;
    for (const auto& [uid, item] : state.items().dict())
        if (item["state"]["fish_species_id"] == "crucian") grams.insert(item["state"]["mass_g"].whole());
    EXPECT_EQ(grams, (std::multiset<Int>{50, 100, 200, 400}));
    EXPECT_FALSE(state.has_item(fish));

    EXPECT_EQ(act("fishing_process", add_fish("koi", 1500)), "观赏鱼不作食材，可养在鱼缸里观赏。");
    EXPECT_EQ(act("fishing_process", state.contents(state.inner_id(tank))[0]["uid"]),
              "请先从鱼缸取回这条鱼，再处理。");
    const Int whole = add_fish("crucian", 1500);
    for (const std::string& place : StorageRules::destinations(state, "meat_large")) fill(place);
    EXPECT_EQ(act("fishing_process", whole), "店铺和储物箱放不下鱼肉，整条鱼保持原状。");
    EXPECT_TRUE(state.has_item(whole));
}

// Old shops keep some of their catch where nobody can pack it.
TEST_F(CaughtFishTest, is_missed_on_the_way_home_where_it_can_be_packed) {
    FishingProfile::edit(state)["fish"] = List{Dict{{"uid", 7}, {"weight_g", 300}}};
    EXPECT_EQ(FishingInventory::left_behind(cycle), "");
    FishingProfile::edit(state)["pending"] = Dict{{"uid", 8}};
    EXPECT_TRUE(FishingInventory::left_behind(cycle).starts_with("鱼篓里还有1条鱼"));
}

TEST_F(CaughtFishTest, lives_in_the_tank) {
    const Int fish = add_fish("crucian", 300, in_bag());
    ASSERT_EQ(put_in(fish), "");
    EXPECT_EQ(FishingAquarium::residents(state, tank).size(), 2u);
    for (int more = 0; more < 3; ++more) ASSERT_EQ(put_in(add_fish("crucian", 200)), "");
    EXPECT_EQ(put_in(add_fish("crucian", 200)), "鱼缸最多养5条鱼，请先取出一条。");
    ASSERT_EQ(take_out(fish), "");
    EXPECT_EQ(state.item(fish)["inventory"], in_bag());  // before any box
    EXPECT_EQ(take_out(fish), "这条鱼已经不在缸里。");
    state.edit_item(fish)["state"]["locked"] = true;
    EXPECT_EQ(put_in(fish), "这条鱼已留用，请先取消留用。");
    cycle.phase = "open";
    EXPECT_EQ(FishingAquarium::error(cycle, tank), "请先结束营业和柜台交易。");
}

TEST_F(CaughtFishTest, is_a_present_worth_its_price) {
    const Int fish = add_fish("crucian", 1500, in_bag()), at_home = add_fish("crucian", 1500);
    const auto quote = [&](Int uid) { return FishingStation::gift_quote(cycle, uid); };
    EXPECT_EQ(quote(fish)["error"], "请先通过大地图前往老韩渔具铺。");
    visit("fisher");
    EXPECT_EQ(quote(at_home)["error"], "这条鱼不在本次携带的随身背包里。");
    EXPECT_NEAR(quote(fish)["value"].real(), 46.63, 0.005);
    EXPECT_EQ(quote(fish)["friendship_gain"], 3);
    const Int before = cycle.trading.relationships.score("fisher_han");
    const Dict shown = quote(fish);
    cycle.trading.relationships.change_score("fisher_han", 1);
    EXPECT_EQ(FishingStation::gift(cycle, shown), "鱼获或老韩的关系已变化，请重新确认赠礼。");
    EXPECT_EQ(FishingStation::gift(cycle, quote(fish)), "");
    EXPECT_EQ(cycle.trading.relationships.score("fisher_han"), before + 4);
    EXPECT_FALSE(state.has_item(fish));
    cycle.trading.relationships.change_score("fisher_han", 100);
    const Dict full = quote(add_fish("crucian", 1500, in_bag()));
    EXPECT_EQ(full["error"], "老韩的好感已满，这条鱼先留着吧。");
    EXPECT_EQ(full["base_gain"], 3);
}

TEST_F(CaughtFishTest, is_gone_in_the_morning_when_it_stays_at_the_lake) {
    state.inventories.set("fishing_catch",
                          Dict{{"size", Cell(8, 6)}, {"kind", "fishing_catch"}, {"owner", 0}});
    const Int left = add_fish("carp", 900, "fishing_catch"), kept = add_fish("carp", 900, in_bag());
    edit_profile()["pending"] = Dict{{"uid", 90}};
    edit_profile()["fish"] = List{Dict{{"uid", 7}}};  // an old shop's
    FishingInventory::discard_unclaimed(state);
    EXPECT_TRUE(!state.has_item(left) && state.has_item(kept));
    EXPECT_TRUE(profile()["pending"].empty() && profile()["fish"].empty());
}
