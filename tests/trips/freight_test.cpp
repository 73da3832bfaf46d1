// Trading by road: what the radio asks for, the way there, selling, and what a fight on the road costs. After
// every step the shop is loaded again.
#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

#include "base/chance.h"
#include "base/text.h"
#include "expedition/new_shop_outing.h"
#include "rules/trips/field_context.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_departure.h"
#include "rules/trips/freight_drive.h"
#include "rules/trips/freight_packing.h"
#include "rules/trips/freight_sale.h"
#include "rules/trips/freight_suppliers.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/road_fight.h"
#include "rules/trips/vehicles.h"
#include "rules/trips/way.h"
#include "story/arrangements.h"

namespace {

struct FreightTest : NewShopOuting {
    explicit FreightTest(const std::string& job = "transport_owner") : NewShopOuting(job) {}

    DayCycle& cycle() { return shop->cycle; }
    Value trip_now() { return FreightTrade::trip(state()); }
    Value freight() { return FreightTrade::data(state()); }
    std::string here() { return field_context(town()).site; }
    Dict way_to(Int call, const std::string& vehicle = "bicycle") {
        return FreightTrade::depart_preview(cycle(), call, first("bag"), vehicle);
    }
    std::string go(Int call, const std::string& vehicle = "bicycle") {
        return act("freight_depart", way_to(call, vehicle));
    }
    Int income_of(const Dict& way) { return FreightTrade::income(way["cargo"].list(), way["demand"]); }
    void call_of_level(Int level) {
        set([&](Shop& live) { FreightTrade::discover(live.state, level); });
    }
    std::string fight(const std::string& action, const Value& argument) {
        return act("freight_battle", Dict{{"action", action}, {"argument", argument}});
    }
    void fight_to_the_end(bool wins) {
        set([&](Shop& live) {
            const Edit battle = FreightTrade::edit_data(live.state)["trip"]["battle"];
            if (!wins) battle["health"] = 1;
            for (Int enemy = 0; wins && enemy < battle["enemies"].size(); ++enemy)
                battle["enemies"][enemy]["health"] =
                    std::min<Int>(1, battle["enemies"][enemy]["health"].whole());
        });
        ASSERT_EQ(fight("pause", false), "");
        while (FreightTrade::is_at(state(), "battle")) ASSERT_EQ(fight("tick", 20), "");
    }
};

}  // namespace

// His bicycle comes loaded. On foot he takes a biscuit along in his bag.
TEST_F(FreightTest, deliveries_by_bicycle_and_on_foot) {
    const std::string bag = state().inner_id(first("bag"));
    EXPECT_EQ(FreightTrade::demand_label(way_to(1)["demand"]), "食物 9/9份 · 饮用水 13/13份");
    struct Delivery {
        std::string vehicle, goods;
        Int minutes, income;
    };
    for (const auto& [vehicle, goods, minutes, income] :
         {Delivery{"bicycle", "vehicle_bicycle", 10, 244}, Delivery{"walk", bag, 15, 83}}) {
        if (vehicle == "walk") {
            EXPECT_EQ(way_to(1, vehicle)["error"], "先把符合求购的货物装进背包或所选载具。");
            const FreightTrade::Load load{bag, first("bag"), vehicle};
            const Cell cell = state().first_space("biscuit", bag);
            ASSERT_EQ(
                act("freight_pack_at", FreightTrade::pack_preview(state(), 1, first("biscuit"), cell, load)),
                "");
        }
        const Int sets_out = state().minute, cash = state().cash;
        const Dict way = way_to(1, vehicle);
        EXPECT_EQ(way["error"], "");
        EXPECT_EQ(way_of(way).minutes, minutes);
        EXPECT_EQ(income_of(way), income);
        ASSERT_EQ(act("freight_depart", way), "");
        EXPECT_EQ(here(), "freight_1");
        EXPECT_EQ(state().minute, sets_out + minutes);
        EXPECT_EQ(act("freight_depart", way), "出发清单已经变化，请重新确认。");
        EXPECT_EQ(act("radar"), "请先处理当前道路威胁。");
        EXPECT_EQ(cycle().open_shop(), "送货还没结束，请先回家。");
        List chosen;
        for (const Value& item : state().contents(goods))
            if (FreightTrade::accepts(item, trip_now()["demand"])) chosen.push(item["uid"]);
        const Dict quote = FreightTrade::selection_preview(state(), chosen);
        EXPECT_EQ(quote["total"], income);
        ASSERT_EQ(act("freight_sell_selected", quote), "");
        EXPECT_EQ(act("freight_sell_selected", quote), "地点、货物或报价已变化，请重新确认。");
        EXPECT_EQ(state().cash, cash + income);
        ASSERT_EQ(act("freight_return"), "");
        EXPECT_EQ(state().minute, sets_out + 2 * minutes);
        EXPECT_EQ(freight()["last_result"], format_text("送货结束，收入%d，剩余货物原样带回。", income));
        EXPECT_EQ(here(), "shop");
    }
}

TEST_F(FreightTest, who_is_late_goes_tomorrow_if_the_call_lasts) {
    state().minute = 21 * 60;
    EXPECT_EQ(way_to(1)["error"], "今天来不及完成往返，明天再出发。");
    state().day = way_to(1)["demand"]["expires"].whole();
    EXPECT_EQ(way_to(1)["error"], "今天来不及完成往返，求购今天到期。");
}

TEST_F(FreightTest, the_most_dangerous_way_leads_to_a_fight) {
    call_of_level(2);
    const Dict way = way_to(2);
    EXPECT_EQ(income_of(way), 540) << to_text(way["demand"]);
    ASSERT_EQ(act("freight_depart", way), "");
    EXPECT_TRUE(FreightTrade::is_at(state(), "battle"));
    const Value at_the_start = cycle().snapshot().world();

    fight_to_the_end(true);
    EXPECT_TRUE(FreightTrade::is_at(state(), "trade"));
    EXPECT_EQ(FreightTrade::sale_preview(state())["total"], 540);

    set([&](Shop& live) { EXPECT_EQ(live.cycle.restore(SaveSnapshot(at_the_start)), ""); });
    fight_to_the_end(false);
    EXPECT_EQ(here(), "shop");
    EXPECT_EQ(player().health, 30);
    EXPECT_EQ(freight()["last_result"],
              "战败，被迫回家。随机损失1件货物，剩余4件。随身装备和包内物资已丢失，空背包已带回。");
}

namespace {

// A merchant who has bought the truck on the third day, and has fuel for one way.
struct TruckTest : FreightTest {
    TruckTest() : FreightTest("merchant") {
        set([](Shop& live) {
            GameState& state = live.state;
            EXPECT_EQ(arrangement_for({"day"}, 3)(live.cycle), "");
            state.cash = 30000;
            state.inventories.edit("shop")["vehicles"] =
                Dict{{"version", 1}, {"owned", Dict{{"freight_truck", 3}}}, {"selected", "walk"}};
            Vehicles::ensure(state);
            FreightTrade::ensure(state);
            state.add_item("fuel", "shop", state.first_space("fuel", "shop"), 4);
            state.cash -= 24000;
        });
    }
    Dict way_to(const std::string& supplier) {
        return FreightSuppliers::depart_preview(cycle(), supplier, first("bag"));
    }
    std::string drive(Int ticks) { return act("freight_drive_tick", Dict{{"ticks", ticks}}); }
    void drive_to(Int tick) {
        while (FreightTrade::is_at(state(), "driving") && trip_now()["drive"]["ticks"].whole() < tick)
            ASSERT_EQ(drive(tick - trip_now()["drive"]["ticks"].whole()), "");
    }
    Int condition() { return freight()["condition"].whole(); }
};

}  // namespace

TEST_F(TruckTest, food_or_rest_helps_whoever_is_too_tired_for_a_way) {
    const auto leads_on = [&](const std::string& refusal) {
        EXPECT_TRUE(Survival::is_tiredness(refusal)) << refusal;
    };
    player().stamina = 1;
    leads_on(way_to("slaughter")["error"]);
    leads_on(FreightTest::way_to(1, "walk")["error"]);
    leads_on(MapMerchants::preview_visit(cycle(), "hardware", first("bag"), "walk")["error"]);
    leads_on(town().departure_error(first("bag"), "morning", "homes"));
    player().stamina = 0;
    leads_on(town().departure_error(first("bag"), "morning"));
    player().stamina = 100;
    EXPECT_FALSE(Survival::is_tiredness(FreightTest::way_to(1, "walk")["error"]));
}

TEST_F(TruckTest, a_drive_to_the_slaughterhouse) {
    ASSERT_EQ(act("supply_depart", way_to("slaughter")), "");
    ASSERT_TRUE(FreightTrade::is_at(state(), "driving"));
    const SaveSnapshot at_the_start = cycle().snapshot();
    const Value before = freight()["revision"];
    EXPECT_EQ(drive(5), "");
    EXPECT_EQ(freight()["revision"], before) << "it is paused";
    EXPECT_EQ(act("freight_lane", Dict{{"step", 1}}), "先开始驾驶。");

    // Hands off the road.
    const auto begin = [&] {
        set([&](Shop& live) { EXPECT_EQ(live.cycle.restore(at_the_start), ""); });
        EXPECT_EQ(act("freight_drive_pause", Dict{{"paused", false}}), "");
    };
    begin();
    drive_to(28);
    EXPECT_EQ(condition(), 100);
    drive_to(29);
    EXPECT_EQ(condition(), 90);
    drive_to(168);
    EXPECT_GT(condition(), 0);
    drive_to(169);
    EXPECT_EQ(condition(), 0);
    EXPECT_TRUE(FreightTrade::is_at(state(), "battle"));
    EXPECT_EQ(trip_now()["battle_where"], "road");

    // One lane up, and nothing is in the way.
    begin();
    ASSERT_EQ(act("freight_lane", Dict{{"step", -1}}), "");
    drive_to(200);
    EXPECT_TRUE(FreightTrade::is_at(state(), "trade"));
    EXPECT_EQ(condition(), 100);
    EXPECT_EQ(trip_now()["drive"]["ticks"], 200);

    const Int cash = state().cash;
    const Dict quote = FreightSuppliers::buy_preview(cycle(), "slaughter", 5);
    EXPECT_EQ(quote["total"], 315);
    ASSERT_EQ(act("supply_buy", quote), "");
    EXPECT_EQ(state().cash, cash - 315);
    EXPECT_EQ(state().contents("vehicle_freight_truck").size(), 5u);
    ASSERT_EQ(act("freight_return"), "");
    EXPECT_EQ(freight()["last_result"], "采购结束，已支付315，货物保留在货箱。");
    ASSERT_EQ(act("freight_unload"), "");
    EXPECT_EQ(state().contents("vehicle_freight_truck").size(), 0u);
    EXPECT_EQ(way_to("slaughter")["error"], "往返燃料不足，需要4份。");
}

TEST_F(FreightTest, from_camp_to_camp_and_on_to_a_search) {
    call_of_level(0);
    set([](Shop& live) {
        live.state.inventories.edit("shop")["vehicles"]["owned"]["freight_truck"] = 1;
        Vehicles::ensure(live.state);
        live.state.add_item("biscuit", "vehicle_freight_truck", {0, 0});
    });
    const Int fuel = state().units_of("fuel");
    ASSERT_EQ(go(1, "freight_truck"), "");
    EXPECT_EQ(state().units_of("fuel"), fuel - 2);
    EXPECT_EQ(FreightTrade::continue_preview(cycle(), 1)["error"], "请选择其他有效求购地点。");
    const Dict dry = FreightTrade::continue_preview(cycle(), 2);
    EXPECT_EQ(dry["error"], format_text("本次携带燃料不足，需要补足%d份。", way_of(dry).fuel));
    set([](Shop& live) {
        for (Int column : {1, 2, 3}) live.state.add_item("fuel", "vehicle_freight_truck", {column, 0}, 5);
    });
    ASSERT_EQ(act("freight_sell", FreightTrade::sale_preview(state())), "");
    const Value earned = trip_now()["earned"];
    ASSERT_EQ(act("freight_continue", FreightTrade::continue_preview(cycle(), 2)), "");
    EXPECT_EQ(here(), "freight_2");
    EXPECT_EQ(trip_now()["earned"], earned);
    EXPECT_EQ(trip_now()["leg"]["origin"], 1);

    // On to a place to search, where he ends the trip; back to the first camp, and the outing waits.
    ASSERT_EQ(act("depart", trip("homes", false, "freight_truck")), "");
    EXPECT_EQ(here(), "explore_homes");
    EXPECT_TRUE(trip_now().empty());
    EXPECT_EQ(act("freight_repair"), "请先结束当前探索。");
    set([](Shop& live) {
        live.state.add_item("biscuit", "vehicle_freight_truck", {0, 0});
        live.state.minute = GameState::MORNING;
    });
    ASSERT_EQ(go(1, "freight_truck"), "");
    EXPECT_TRUE(town().is_waiting());
    EXPECT_TRUE(trip_now()["field_route"]["fuel_credit"].is_whole());
    ASSERT_EQ(
        act("merchant_visit", MapMerchants::preview_visit(cycle(), "fuel", first("bag"), "freight_truck")),
        "");
    ASSERT_EQ(go(1, "freight_truck"), "");
    ASSERT_EQ(act("freight_return"), "");
    EXPECT_EQ(here(), "shop");
    EXPECT_EQ(outing()["result"]["outcome"], "returned");
    EXPECT_FALSE(state().contents("vehicle_freight_truck").empty()) << "goods stay in the vehicle";
}

// What he sells for a good price can't come back to him, too.
TEST_F(FreightTest, sold_weapons_are_not_insured_any_more) {
    set([](Shop& live) {
        GameState& state = live.state;
        for (const char* kind : {"knife", "small_knife"})
            state.add_item(kind, "shop", state.first_space(kind, "shop"));
        FreightTrade::edit_data(state)["demands"][0]["categories"] = List{"weapon"};
    });
    const Int sold = first("knife"), kept = first("small_knife");
    ASSERT_EQ(act("home_weapon", Dict{{"uid", sold}, {"slot", 0}}), "");
    ASSERT_EQ(act("home_weapon", Dict{{"uid", kept}, {"slot", 1}}), "");
    ASSERT_EQ(act("depart", trip("homes", true)), "");
    const Value policy = outing()["insurance"];
    ASSERT_TRUE(policy["items"].has(sold));
    ASSERT_EQ(act("field_weapon", sold), "");  // into the bag
    ASSERT_EQ(go(1, "walk"), "");
    ASSERT_EQ(act("freight_sell", FreightTrade::sale_preview(state())), "");
    EXPECT_EQ(outing()["insurance"], policy);
    ASSERT_EQ(act("depart", trip("market")), "");
    while (outing()["status"] != "combat") ASSERT_EQ(go_on(), "");
    lose();
    EXPECT_FALSE(state().has_item(sold));
    EXPECT_EQ(state().item(kept)["inventory"], "hands");
}

TEST_F(FreightTest, the_last_wanted_piece_is_the_dearest_or_what_he_has_chosen_first) {
    Int dear = 0;
    set([&](Shop& live) {
        GameState& state = live.state;
        const std::string basket = "vehicle_bicycle";
        dear = state.add_item("luncheon_meat", basket, state.first_space("luncheon_meat", basket));
        const Edit call = FreightTrade::edit_data(state)["demands"][0];
        call["categories"] = List{"food"};
        call["quantity_sold"]["food"] = call["quantity_limits"]["food"].whole() - 1;
    });
    const Int cheap = state().contents("vehicle_bicycle")[0]["uid"].whole();
    const Dict way = way_to(1);
    const auto price = [&](Int uid) { return FreightTrade::unit_price(state().item(uid), way["demand"]); };
    ASSERT_LT(price(cheap), price(dear));
    EXPECT_EQ(income_of(way), price(dear));
    ASSERT_EQ(act("freight_depart", way), "");
    EXPECT_EQ(FreightTrade::sale_preview(state())["total"], price(dear));
    EXPECT_EQ(FreightTrade::selection_preview(state(), List{cheap, dear})["total"], price(cheap));
    EXPECT_EQ(FreightTrade::selection_preview(state(), List{dear, cheap})["total"], price(dear));
}

TEST_F(FreightTest, packing_and_mending) {
    const Int biscuit = first("biscuit"), crowbar = first("crowbar"), bag_uid = first("bag");
    const FreightTrade::Load load{"vehicle_bicycle", bag_uid, "bicycle"};
    const auto pack = [&](Int uid, Cell cell) {
        return FreightTrade::pack_preview(state(), 1, uid, cell, load);
    };
    EXPECT_EQ(pack(bag_uid, {0, 0})["error"].text(), "请选择未留用、未装备的货物。");
    EXPECT_EQ(pack(crowbar, {0, 0})["error"].text(), "这件货物不符合本次求购条件。");
    const std::string basket = "vehicle_bicycle";
    const Cell cell = state().first_space("biscuit", basket);
    ASSERT_EQ(act("freight_pack_at", pack(biscuit, cell)), "");
    EXPECT_EQ(state().item(biscuit)["inventory"], basket);
    ASSERT_EQ(act("freight_unpack_one", FreightTrade::unpack_preview(state(), biscuit, bag_uid, "bicycle")),
              "");
    EXPECT_NE(state().item(biscuit)["inventory"], basket);
    EXPECT_EQ(act("freight_pack", Dict{{"uid", biscuit}}), "还没有大货车。");

    EXPECT_EQ(act("freight_repair"), "货车完好，不用维修。");
    set([](Shop& live) { FreightTrade::edit_data(live.state)["condition"] = 71; });
    EXPECT_EQ(act("freight_repair"), "修到100需要3零件＋60现金。");
    set([](Shop& live) { live.state.add_item("scrap", "shop", live.state.first_space("scrap", "shop"), 3); });
    const Int cash = state().cash;
    ASSERT_EQ(act("freight_repair"), "");
    EXPECT_EQ(state().cash, cash - 60);
    EXPECT_EQ(first("scrap"), 0);
}

TEST_F(FreightTest, the_radio_speaks_every_third_day) {
    const auto calls = [&] { return freight()["demands"].size(); };
    ASSERT_EQ(act("freight_radio"), "");
    EXPECT_EQ(calls(), 2);
    EXPECT_EQ(state().minute, GameState::MORNING + 30);
    EXPECT_EQ(player().stamina, 92);
    EXPECT_EQ(act("freight_radio"), "今天已经搜寻过广播，明天再试。");
    for (Int day = 2; day <= 4; ++day) {
        set([&](Shop& live) { EXPECT_EQ(arrangement_for({"day"}, day)(live.cycle), ""); });
        EXPECT_EQ(calls(), day == 2 ? 2 : day == 3 ? 0 : 1);
    }
    EXPECT_EQ(FreightSuppliers::stock(state(), "orchard"), 30);
    EXPECT_EQ(FreightSuppliers::stock(state(), "factory"), 15);
}

// Trips from home once took as long as the call said, wherever the camp lay.
TEST_F(FreightTest, old_trips_are_finished) {
    constexpr Int MINUTES = 120;
    call_of_level(0);
    ASSERT_EQ(go(1), "");
    set([](Shop& live) {
        const Edit trip = FreightTrade::edit_data(live.state)["trip"];
        trip.erase("field_route");
        trip["transport"]["minutes"] = MINUTES;
    });
    const SaveSnapshot at_the_camp = cycle().snapshot();
    const Int minute = state().minute;
    ASSERT_EQ(act("freight_return"), "");
    EXPECT_EQ(state().minute, minute + MINUTES);

    set([&](Shop& live) { EXPECT_EQ(live.cycle.restore(at_the_camp), ""); });
    ASSERT_EQ(act("freight_continue", FreightTrade::continue_preview(cycle(), 2)), "");
    EXPECT_EQ(here(), "freight_2");
    EXPECT_EQ(FreightDelivery::trip_minutes(trip_now()), way_from({}, "freight_2", "bicycle").return_minutes);
}

// Calls as the first two versions wrote them.
TEST_F(FreightTest, old_calls_are_heard_again) {
    Value old = freight()["demands"][0];
    for (const KeyView& entry : {KeyView("quantity_version"), KeyView("quantity_limits"),
                                 KeyView("quantity_sold"), KeyView("pricing_version")})
        old.erase(entry);
    old.set("multiplier", 2);
    old.set("expires", 5);
    old.set("budget_spent", 1);
    set([&](Shop& live) { FreightTrade::edit_data(live.state)["demands"] = List{old}; });
    const Value call = freight()["demands"][0];
    EXPECT_EQ(call["multiplier"], 1.5);
    EXPECT_EQ(call["expires"], 3);
    EXPECT_FALSE(FreightTrade::demand_open(call, 1)) << "it has bought before pieces were counted";
}

// A drive is saved five times a second. Whenever the phone dies, it goes on.
TEST_F(TruckTest, a_drive_survives_being_killed_at_any_moment) {
    ASSERT_EQ(act("supply_depart", way_to("slaughter")), "");
    ASSERT_EQ(act("freight_drive_pause", Dict{{"paused", false}}), "");
    Random chance(7);
    for (int killed = 0; killed < 100 && FreightTrade::is_at(state(), "driving"); ++killed) {
        const Int ticks = trip_now()["drive"]["ticks"].whole();
        const pid_t player = fork();
        if (player == 0) {
            while (explore_action(cycle(), store, "freight_drive_tick", Dict{{"ticks", 1}}).empty()) {
            }
            _exit(0);
        }
        usleep(static_cast<useconds_t>(chance.whole(1'000, 30'000)));
        kill(player, SIGKILL);
        waitpid(player, nullptr, 0);
        restart();
        EXPECT_TRUE(!FreightTrade::is_at(state(), "driving") ||
                    trip_now()["drive"]["ticks"].whole() >= ticks);
    }
}

TEST_F(TruckTest, a_damaged_trip_is_refused) {
    ASSERT_EQ(act("supply_depart", way_to("slaughter")), "");
    ASSERT_EQ(act("freight_drive_pause", Dict{{"paused", false}}), "");
    drive_to(30);
    ASSERT_EQ(trip_now()["drive"]["last_collision"]["damage"], 10);

    struct Damage {
        const char* error;
        std::function<void(Edit freight, Edit trip)> change;
    };
    const Damage CASES[] = {
        {"货运资料无效。", [](Edit freight, Edit) { freight["condition"] = 101; }},
        {"货运行程计数无效。", [](Edit freight, Edit) { freight["journey_count"] = -1; }},
        {"广播搜寻日期无效。", [](Edit freight, Edit) { freight["search_day"] = 4; }},
        {"货运资料无效。", [](Edit freight, Edit) { freight["lost_day"] = 4; }},
        {"采购点库存无效。", [](Edit freight, Edit) { freight["supplies"]["stocks"]["slaughter"] = 16; }},
        {"求购广播记录无效。", [](Edit freight, Edit) { freight["demands"].push(freight["demands"][0]); }},
        {"求购广播记录无效。",
         [](Edit freight, Edit) { freight["demands"][0]["quantity_limits"]["food"] = 15; }},
        {"求购广播记录无效。", [](Edit freight, Edit) { freight["demands"][0]["expires"] = INT64_MIN; }},
        {"当前采购状态无效。", [](Edit, Edit trip) { trip["spent"] = -1; }},
        {"采购地点与路线不一致。", [](Edit, Edit trip) { trip["supplier"] = "orchard"; }},
        {"当前货运状态无效。", [](Edit, Edit trip) { trip["bag"] = 1'000'000; }},
        {"送货运输方式无效。",
         [](Edit, Edit trip) { trip["transport"] = Dict{{"vehicle", "freight_truck"}}; }},
        {"连续货运行程无效。", [](Edit, Edit trip) { trip["leg"] = Dict{{"origin", 1}, {"minutes", 5}}; }},
        {"驾驶状态无效。", [](Edit, Edit trip) { trip["drive"]["lane"] = 3; }},
        {"驾驶状态无效。", [](Edit, Edit trip) { trip["drive"]["wave"] = INT64_MAX; }},
        {"驾驶碰撞回执超出范围。", [](Edit, Edit trip) { trip["drive"]["last_collision"]["tick"] = 31; }},
        {"驾驶碰撞结果与职业或路线不一致。",
         [](Edit, Edit trip) { trip["drive"]["last_collision"]["damage"] = 4; }},
        {"驾驶碰撞结果与职业或路线不一致。",
         [](Edit, Edit trip) {
             trip["drive"]["last_collision"]["damage"] = 0;
             trip["drive"]["last_collision"]["immune"] = true;
         }},
        {"驾驶障碍无效。", [](Edit, Edit trip) { trip["drive"]["obstacles"][0]["x"] = -666; }},
        {"驾驶僵尸种类无效。", [](Edit, Edit trip) { trip["drive"]["obstacles"][0]["enemy"] = "ghost"; }},
        {"已结束货运战斗未清理。", [](Edit, Edit trip) { trip["battle"]["ticks"] = 1; }},
    };
    const Value sound = cycle().snapshot().world();
    for (const Damage& damage : CASES) {
        Value world = sound;
        const Edit freight = world.edit("inventories")["shop"]["freight"];
        damage.change(freight, freight["trip"]);
        EXPECT_EQ(SaveSnapshot(world).error(), damage.error);
    }
}
