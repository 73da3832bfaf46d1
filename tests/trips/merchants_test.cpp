// Shopping in the town: the way, the shelf, the purchase and its undoing, and what earns a friend.
#include "rules/trips/merchants.h"

#include "day/first_day.h"
#include "rules/day/explore_action.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/occupancy.h"
#include "rules/trips/field_context.h"
#include "rules/trips/merchant_friendship.h"
#include "rules/trips/merchant_plan.h"
#include "rules/trips/merchant_purchase.h"
#include "rules/trips/merchant_stock.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/vehicles.h"
#include "rules/trips/way.h"

namespace {

struct MerchantsTest : FirstDay {
    GameState& state = shop.state;
    Int bag = first("bag");

    MerchantsTest() { state.cash = 1600; }

    std::string act(const std::string& step, const Value& quote) {
        return explore_action(cycle, *store, step, quote);
    }
    std::string go(const std::string& where, const std::string& vehicle = "walk") {
        return act("merchant_visit", MapMerchants::preview_visit(cycle, where, bag, vehicle));
    }
    MerchantPlan plan() const { return {state, bag, "walk", state.inner_id(bag)}; }
    void empty_bag() {
        for (const Value& thing : state.contents(state.inner_id(bag)))
            state.remove_item_tree(thing["uid"].whole());
    }
    Int pack(const std::string& kind, Int units = 1) {
        const std::string inside = state.inner_id(bag);
        const auto [cell, rotated] = state.first_spot(kind, inside);
        return state.add_item(kind, inside, cell, units, {}, rotated);
    }
};

}  // namespace

TEST_F(MerchantsTest, a_walk_to_the_hardware_store_and_what_is_bought_there) {
    empty_bag();
    const Dict visit = MapMerchants::preview_visit(cycle, "hardware", bag, "walk");
    const Way way = way_of(visit);
    EXPECT_EQ(way.minutes, 25);
    EXPECT_EQ(way.stamina, 8);
    EXPECT_EQ(way.fuel, 0);
    EXPECT_EQ(way_of(MapMerchants::preview_visit(cycle, "hardware", 0, "walk")).minutes, 25)
        << "also while something keeps him here";
    ASSERT_EQ(act("merchant_visit", visit), "");
    EXPECT_EQ(field_context(cycle.exploration()).site, "merchant_hardware");
    EXPECT_EQ(act("merchant_visit", visit), "行程或行装已变化，请重新确认。");
    EXPECT_EQ(act("radar", {}), "请先结束采购回家，再处理店内操作。");

    MerchantPlan ropes = plan();
    ASSERT_EQ(ropes.lay_somewhere("rope", 2), "");
    const Dict quote = MapMerchants::preview(cycle, "hardware", ropes);
    EXPECT_EQ(quote["count"], 2);
    EXPECT_EQ(quote["total"], 24);
    const Value before = MapMerchants::context(cycle);
    ASSERT_EQ(act("merchant_buy", quote), "");
    EXPECT_EQ(state.cash, 1576);
    EXPECT_EQ(MapMerchants::stock(state, "hardware")["rope"], 2);
    EXPECT_EQ(act("merchant_buy", quote), "价格、库存或装货位置已变化，请重新确认。");

    // After a restart, too, and with a lesson learnt meanwhile.
    ASSERT_EQ(cycle.load_from(*store), "");
    state.inventories.edit("shop")["tutorial"] = TutorialProgress::initial(state);
    ASSERT_EQ(act("merchant_reset", MapMerchants::preview_reset(cycle, "hardware")), "");
    Value after = MapMerchants::context(cycle);
    after.set("next_uid", before["next_uid"]);
    EXPECT_EQ(after, before);
    EXPECT_FALSE(state.inventories["shop"].has("merchant_reset"));
    EXPECT_TRUE(state.inventories["shop"].has("tutorial"));

    // Whoever moves what he has bought keeps it.
    MerchantPlan again = plan();
    ASSERT_EQ(again.lay("rope", {0, 0}), "");
    ASSERT_EQ(act("merchant_buy", MapMerchants::preview(cycle, "hardware", again)), "");
    const Int rope = state.item_at(state.inner_id(bag), {0, 0});
    ASSERT_EQ(act("merchant_arrange",
                  MapMerchants::arrange_preview(cycle, "hardware", rope, state.inner_id(bag), {1, 1}, false)),
              "");
    EXPECT_EQ(MapMerchants::preview_reset(cycle, "hardware")["error"],
              "货物或经营状态已变化，不能撤回这笔成交。");

    ASSERT_EQ(go("shop"), "");
    EXPECT_FALSE(cycle.is_away());
    EXPECT_EQ(state.minute, GameState::MORNING + 50);
    EXPECT_EQ(cycle.survival().stamina, 92);
    EXPECT_EQ(go("shop"), "已经在家。");
}

TEST_F(MerchantsTest, at_home_only_what_is_new_leaves_the_bag) {
    empty_bag();
    const Int supplies = pack("scrap", 2);
    ASSERT_EQ(go("hardware"), "");
    MerchantPlan goods = plan();
    ASSERT_EQ(goods.lay("scrap", cell_of(state.item(supplies))), "");
    ASSERT_EQ(goods.lay_somewhere("rope"), "");
    ASSERT_EQ(act("merchant_buy", MapMerchants::preview(cycle, "hardware", goods)), "");
    EXPECT_EQ(act("merchant_unpack", bag), "回店后再操作吧。");
    ASSERT_EQ(go("shop"), "");
    ASSERT_EQ(act("merchant_unpack", bag), "");
    ASSERT_EQ(state.contents(state.inner_id(bag)).size(), 1u);
    EXPECT_EQ(state.item(supplies)["quantity"], 2);
}

TEST_F(MerchantsTest, packs_stay_together_and_are_taken_back_one_by_one) {
    empty_bag();
    const Int rounds = pack("ammo", 15);
    MerchantPlan packs = plan();
    const Cell there = cell_of(state.item(rounds));
    EXPECT_EQ(packs.lay("ammo", there), "");
    EXPECT_EQ(packs.lay("ammo", there), "这里已有物品，请换一个空位。");  // 25 of 30
    EXPECT_EQ(packs.packs_in(rounds), std::vector<Int>{0});
    EXPECT_EQ(packs.lay_somewhere("ammo", 2), "");
    EXPECT_EQ(packs.cart(), (Dict{{"ammo", 3}}));
    EXPECT_EQ(packs.lay_somewhere("shotgun", 99), "背包放不下，请少买几件。");
    EXPECT_EQ(packs.layout().size(), 3);
    EXPECT_EQ(packs.take_back({0}), "");
    EXPECT_EQ(packs.carried().item(rounds)["quantity"], 15);
    EXPECT_EQ(packs.carried().units_of("ammo"), 35);

    // Where nobody says where they go, they fill up what is there: 15 + 30 are two stacks.
    ASSERT_EQ(go("arms"), "");
    const Dict order{{"merchant", "arms"},
                     {"cart", Dict{{"ammo", 3}}},
                     {"bag", bag},
                     {"vehicle", "walk"},
                     {"target", state.inner_id(bag)}};
    const Dict quote = MapMerchants::preview(cycle, order);
    EXPECT_EQ(quote["total"], 240);
    ASSERT_EQ(act("merchant_buy", quote), "");
    EXPECT_EQ(state.item(rounds)["quantity"], 30);
    EXPECT_EQ(state.contents(state.inner_id(bag)).size(), 2u);
}

TEST_F(MerchantsTest, a_good_cigar_opens_the_arms_dealers_cupboard) {
    empty_bag();
    const Int cigar = pack("cigar"), beer = pack("beer");
    ASSERT_EQ(go("arms"), "");
    EXPECT_EQ(MapMerchants::purchase_lock(cycle, "arms", "military_pistol"), "军用手枪需要好感20点。");
    EXPECT_EQ(MapMerchants::purchase_lock(cycle, "fisher", "fishing_cork"), "软木浮漂需要老韩好感20点。");
    EXPECT_EQ(MapMerchants::preview_gift(cycle, beer, bag, "walk")["gain"], 2);
    ASSERT_EQ(act("merchant_gift", MapMerchants::preview_gift(cycle, cigar, bag, "walk")), "");
    EXPECT_FALSE(state.has_item(cigar));
    EXPECT_EQ(MapMerchants::purchase_lock(cycle, "arms", "military_pistol"), "");
    EXPECT_EQ(MapMerchants::preview_gift(cycle, bag, bag, "walk")["error"],
              "军火商只收烟酒，请提前装进本次背包或载具。");
    state.inventories.edit("shop")["arms_friendship"]["gifts"] = 3;
    EXPECT_EQ(MapMerchants::preview_gift(cycle, beer, bag, "walk")["error"],
              "今天已经收过3次礼物，明天再来吧。");
}

TEST_F(MerchantsTest, fuel_for_the_way_home_is_kept) {
    state.inventories.edit("shop")["vehicles"]["owned"]["tricycle"] = 1;
    Vehicles::ensure(state);
    ASSERT_GT(state.add_item("fuel", "shop", state.first_space("fuel", "shop")), 0);
    const Int fuel = state.units_of("fuel");
    for (const char* where : {"hardware", "fuel", "shop"}) {
        const Dict visit = MapMerchants::preview_visit(cycle, where, bag, "tricycle");
        EXPECT_EQ(way_of(visit).fuel, visit["origin"] == "shop" ? 1 : 0) << where;
        ASSERT_EQ(MapMerchants::travel(cycle, visit), "");
    }
    EXPECT_EQ(state.units_of("fuel"), fuel - 1);
}

TEST_F(MerchantsTest, an_outing_waits_and_ends_at_home) {
    Exploration& outing = cycle.exploration();
    ASSERT_EQ(act("depart", Dict{{"bag", bag}, {"place", "homes"}}), "");
    outing.record.set("status", "route");  // whoever he may have met has gone, and so has what lay there
    outing.record.set("battle", Dict());
    outing.record.set("pending", List());
    ASSERT_EQ(go("fuel"), "");
    EXPECT_TRUE(outing.is_waiting());
    EXPECT_EQ(field_context(outing).site, "merchant_fuel");
    ASSERT_EQ(go("shop"), "");
    EXPECT_FALSE(outing.active());
    EXPECT_FALSE(cycle.is_away());
}

TEST_F(MerchantsTest, shelves_are_full_every_third_day) {
    for (const auto& [day, filled] : {std::pair(1, 1), {3, 1}, {4, 4}, {6, 4}, {7, 7}})
        EXPECT_EQ(MapMerchants::cycle_day(day), filled);
    state.day = 3;
    MapMerchants::take_from_shelf(state, "arms", Dict{{"ammo", 30}});
    EXPECT_EQ(MapMerchants::remaining(state, "arms"), 48);
    state.day = 4;
    EXPECT_EQ(MapMerchants::remaining(state, "arms"), 78);
    EXPECT_EQ(MapMerchants::record(state)["revision"], 2);

    // A shelf of the first version, from which five packs were sold.
    const auto save = [&](const Value& version, const Value& arms) {
        state.inventories.edit("shop")["map_merchants"] =
            Dict{{"version", version}, {"cycle_day", 4}, {"revision", 0}, {"stocks", Dict{{"arms", arms}}}};
        return MapMerchants::validation_error(state.inventories["shop"]["map_merchants"], 4);
    };
    EXPECT_EQ(
        save(1,
             Dict{{"ammo", 9}, {"shell", 8}, {"rifle_ammo", 4}, {"pistol", 2}, {"shotgun", 1}, {"knife", 1}}),
        "");
    const Dict arms = MapMerchants::stock(state, "arms");
    EXPECT_EQ(arms["ammo"], 27);
    EXPECT_EQ(arms["pump_shotgun"], 1);
    EXPECT_EQ(arms["riot_shield"], 0);
    EXPECT_EQ(MapMerchants::remaining(state, "fisher"), MapMerchants::capacity("fisher"));
    EXPECT_EQ(save(8, Dict{{"ammo", 31}}), "地图采购点库存无效。");
    EXPECT_EQ(save(8, Dict{{"rope", 1}}), "地图采购点货架无效。");
    EXPECT_EQ(save(9, Dict()), "地图采购点资料无效。");
}

TEST_F(MerchantsTest, a_damaged_visit_or_receipt_is_noticed) {
    empty_bag();
    ASSERT_EQ(go("hardware"), "");
    MerchantPlan ropes = plan();
    ASSERT_EQ(ropes.lay_somewhere("rope"), "");
    ASSERT_EQ(act("merchant_buy", MapMerchants::preview(cycle, "hardware", ropes)), "");
    const Value sound = cycle.snapshot().world();
    ASSERT_EQ(SaveSnapshot(sound).error(), "");
    struct Case {
        std::string record, entry;
        Value value;
        const char* error;
    };
    for (const Case& c : {Case{"merchant_visit", "merchant", "nobody", "采购行程记录无效。"},
                          {"merchant_visit", "day", 2, "采购行程日期或燃料无效。"},
                          {"merchant_visit", "bag", 0, "采购随身背包无效。"},
                          {"merchant_visit", "vehicle", "truck", "采购载具无效。"},
                          {"merchant_visit", "fuel_credit", 1, "采购预留燃料数值无效。"},
                          {"merchant_visit", "return_minutes", 5, "采购返程时间无效。"},
                          {"merchant_reset", "version", 3, "采购重置记录无效。"},
                          {"merchant_reset", "token", "", "采购重置金额或凭据无效。"},
                          {"merchant_reset", "before", Dict(), "采购重置库存记录无效。"},
                          {"merchant_reset", "total", 13, "采购重置收支不一致。"}}) {
        SCOPED_TRACE(c.error);
        Value damaged = sound;
        damaged.edit("inventories")["shop"][c.record][c.entry] = c.value;
        EXPECT_EQ(SaveSnapshot(damaged).error(), c.error);
    }
}
