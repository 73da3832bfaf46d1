// Goods on the counter, what they come to, and what happens to them.
#include "desk.h"
#include "rules/trade/dialogue_copy.h"

namespace {

struct Basket : Desk {
    Basket() { state.individual_items = false; }  // so that food and water stack

    std::string offered(const Value& key, Int units = 1) {
        return trading.quote_for(trading.mode, Dict{{key, units}}, "normal").error;
    }
};

TEST_F(Basket, refuses_whoever_does_not_trade) {
    const Int water = add("water");
    const Dict usual = trading.customer();
    const struct {
        const char* what;
        std::string key;
        Value value;
        std::string refusal;
    } cases[] = {
        {"with an affair of his own", "visit_event", Dict{{"type", "beg"}, {"done", false}},
         "这位客人还在等换物或帮忙，先听听他的事吧。"},
        {"offended", "social", Dict{{"departed", true}}, "这位客人已经走了，等下一位吧。"},
        {"only selling", "trade_role", "seller", DialogueCopy::line("S062", usual)},
        {"trading", "trade_role", "both", ""},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        Dict customer = usual;
        customer.set(each.key, each.value);
        trading.customers = List{customer};
        EXPECT_EQ(offered(water), each.refusal);
    }
    trading.next_customer();
    EXPECT_EQ(offered(water), "今天没有更多顾客了。");
    EXPECT_EQ(trading.add_to_basket(water), "今天的顾客已经离开了。");
    EXPECT_EQ(trading.contact_id(), "ahe");
    trading.trading_open = false;
    EXPECT_EQ(offered(water), "还没开张，可没有客人来。开门后再招呼他们吧。");
}

TEST_F(Basket, refuses_what_is_not_for_sale) {
    const auto in = [&](const char* grid, const char* kind) {
        add_grid(grid, Cell(4, 4));
        return add(kind, {}, 1, grid);
    };
    const Int crate = add("crate"), rod = add("fishing_rod_forest"), bottle = add("water"),
              in_kept_crate = add_into(add("crate", {{"locked", true}}), "biscuit");
    add_into(crate, "scrap");
    add_into(rod, "fishing_bait");
    trading.edit_customer()["demand"]["facility"] = 3;
    const Value client = trading.customer();
    const struct {
        const char* what;
        Int uid;
        std::string refusal;
        Int units = 1;
    } cases[] = {
        {"nothing", 999, "待售物品已不在库存。"},
        {"none of it", bottle, "交易数量无效。", 0},
        {"on show", in("showcase", "biscuit"), "这是招牌展示品，请先取回店内库存，再选择出售。"},
        {"at the factory", in("factory_warehouse", "scrap"),
         "货物还在厂区或运输包裹中，请先调度到店里再交易。"},
        {"in the hand", in("hands", "machete"), "这件还拿在手里，先卸下手持装备，再拿来交易吧。"},
        {"worn", in("worn", "stab_vest"), "这件还穿在身上，卸下来再卖吧。"},
        {"in the stove", in("stove", "potato"), "货还在加工设备里，取出来再交易吧。"},
        {"a whole fish", add("fresh_fish", {{"species_id", "koi"}}),
         "这位顾客不买整鱼。放上宣传招牌，明天可吸引买鱼客；打烊后也能剔成鱼肉。"},
        {"brewing", add("brewery", {{"brew_batch", Dict{{"ready", 3}}}}), "先领取这批酒，再出售酿造台吧。"},
        {"kept", add("biscuit", {{"locked", true}}), "这件还留着自用，取消留用后再拿来卖吧。"},
        {"in a kept box", in_kept_crate, "这件物品或所在容器已留用，不能出售。"},
        {"the shop's water", add("water_pit"), "这是店里的固定水源，留着每天取水吧。"},
        {"a box", crate, "当前顾客不收购店内设施。"},
        {"a rod with its bait", rod, "请先取回鱼竿里的鱼饵。"},
        {"too many", bottle, "库存没这么多了，少拿一些吧。", 2},
        {"unwanted", add("scrap"), DialogueCopy::line("S065", client)},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        EXPECT_EQ(offered(each.uid, each.units), each.refusal);
    }
}

TEST_F(Basket, holds_no_more_than_somebody_wants) {
    const Int meals = add("meal", {}, 3), greens = add("veg", {}, 3), water = add("water", {}, 2),
              empty = add("water", {{"liquid_ml", 0}});
    EXPECT_EQ(trading.add_to_basket(meals, 3), "");
    EXPECT_EQ(trading.add_to_basket(greens, 2), DialogueCopy::line("S064", trading.customer()));
    EXPECT_EQ(trading.basket, (Dict{{meals, 3}}));
    EXPECT_EQ(trading.add_to_basket(greens, 1), "");

    ask_for("water", 1);
    EXPECT_EQ(trading.add_to_basket(empty), "") << "a thing of the household, and not the water asked for";
    EXPECT_EQ(trading.add_to_basket(water, 2), "超出这次定制所需的数量，其余商品请另售。");
    EXPECT_FALSE(trading.quote().special_request);
    trading.clear_basket();
    ASSERT_EQ(trading.add_to_basket(water), "");
    EXPECT_TRUE(trading.quote().special_request);
    ASSERT_EQ(trading.confirm(), "");
    EXPECT_EQ(trading.add_to_basket(water), "这次要的食用水已经买齐了。");
}

// Selling the whole lot comes to 78.
TEST_F(Basket, is_priced_by_its_tier) {
    const Int water = add("water", {}, 3);
    ASSERT_EQ(trading.add_to_basket(water, 3), "");
    const struct {
        const char* tier;
        Int total;
        std::string refusal;
    } cases[] = {{"normal", 78, ""},
                 {"generous", 70, ""},
                 {"favorable", 0, "请先为这批货争取更优价格；已接受的报价仅用于原货单一次。"},
                 {"free", 0, "报价方式无效。"}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.tier);
        EXPECT_EQ(trading.quote(each.tier).total, each.total);
        EXPECT_EQ(trading.set_price_tier(each.tier), each.refusal);
    }
    EXPECT_EQ(trading.adjusted_total(1, "generous"), 1);
    EXPECT_EQ(trading.adjusted_total(0, "generous"), 0);

    ASSERT_EQ(trading.confirm(), "");
    EXPECT_EQ(state.cash, 150 + 70);
    EXPECT_EQ(trading.relationships.score("ahe"), 3) << "a concession is remembered";
    EXPECT_EQ(trading.price_tier, "normal");
    EXPECT_FALSE(state.has_item(water));
}

TEST_F(Basket, may_be_dearer_than_the_customer_can_pay) {
    const Int water = add("water", {}, 3);
    trading.edit_customer()["budget"] = 30;
    EXPECT_EQ(trading.add_to_basket(water, 3), TradeQuote::OVER_BUDGET);
    EXPECT_TRUE(trading.basket.empty());
    ASSERT_EQ(trading.add_to_basket(water, 3, true), "");
    const TradeQuote quote = trading.quote();
    EXPECT_EQ(quote.error, TradeQuote::OVER_BUDGET);
    EXPECT_EQ(quote.total, 78);
    EXPECT_EQ(quote.lines.size(), 1);
    EXPECT_EQ(trading.confirm(), TradeQuote::OVER_BUDGET);
    EXPECT_EQ(trading.confirm("shop", GameState::NO_CELL, "", true), "");
    EXPECT_EQ(state.cash, 180);
    EXPECT_EQ(trading.customer()["budget"], 0);
}

TEST_F(Basket, wins_a_better_price_once) {
    const Int water = add("water", {}, 3);
    const struct {
        Int budget, roll, chance;
        bool wins;
    } cases[] = {{78 * 4, 69, 70, true}, {78 * 4, 70, 70, false}, {86, 44, 45, true}, {85, 0, 0, false}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.budget);
        receive_plain_customer();
        trading.clear_basket();
        trading.edit_customer()["budget"] = each.budget;
        trading.edit_customer()["bargain"]["roll"] = each.roll;
        ASSERT_EQ(trading.add_to_basket(water, 3), "");
        EXPECT_EQ(trading.bargain_preview().chance, each.chance);
        EXPECT_EQ(trading.resolve_bargain().empty(), each.chance > 0);
        EXPECT_EQ(trading.price_tier, each.wins ? "favorable" : "normal");
        EXPECT_EQ(trading.quote().total, each.wins ? 86 : 78);
        EXPECT_EQ(trading.customer()["bargain"]["used"], each.chance > 0)
            << "what can't be tried isn't used up";
    }
    receive_plain_customer();
    trading.edit_customer()["bargain"]["roll"] = 0;
    ASSERT_EQ(trading.resolve_bargain(), "");
    EXPECT_EQ(trading.resolve_bargain(), "刚刚已经谈过价了，这位客人不会再改报价。");

    // Only for the very goods it was won on.
    trading.remove_one(water);
    EXPECT_EQ(trading.price_tier, "normal");
    EXPECT_NE(trading.set_price_tier("favorable"), "");
    ASSERT_EQ(trading.add_to_basket(water), "");
    ASSERT_EQ(trading.set_price_tier("favorable"), "");
    ASSERT_EQ(trading.confirm(), "");
    EXPECT_EQ(state.cash, 150 + 86);
    EXPECT_EQ(trading.customer()["bargain"]["honored"], true);
}

// Whoever takes all is let off 5%, or what he has haggled for, and a won bargain comes on top.
TEST_F(Basket, is_told_what_a_bargain_comes_to) {
    const struct {
        Int haggled, normal, won;
    } cases[] = {{0, 95, 86}, {80, 80, 72}};
    for (const auto& [haggled, normal, won] : cases) {
        SCOPED_TRACE(haggled);
        receive_plain_customer();
        bring("rope", 2, 50);
        trading.edit_customer()["social"]["temper"] = "easy";
        trading.edit_customer()["bargain"]["roll"] = 0;
        trading.set_mode("buy");
        ASSERT_EQ(trading.add_to_basket("rope", 2), "");
        if (haggled > 0) ASSERT_EQ(CustomerSocial::offer_price(trading, haggled), "");
        EXPECT_EQ(trading.quote().total, normal);
        EXPECT_EQ(trading.quote("generous").total, 110);
        EXPECT_EQ(trading.bargain_preview().total, won);
        ASSERT_EQ(trading.resolve_bargain(), "");
        EXPECT_EQ(trading.quote().total, won);
    }
}

TEST_F(Basket, brings_bought_goods_where_the_player_wants_them) {
    const Int crate = add("crate"), scrap = add_into(crate, "scrap", {}, 2);
    bring("rope", 2, 10);
    bring("scrap", 2, 6);
    state.cash = 33;
    trading.set_mode("buy");
    ASSERT_EQ(trading.add_to_basket("rope", 2), "");
    ASSERT_EQ(trading.add_to_basket("scrap", 2), "");
    EXPECT_EQ(trading.quote().total, 30) << "5% less for all that he has";
    ASSERT_EQ(trading.confirm(inside(crate), Cell(1, 1), "rope"), "");
    EXPECT_EQ(state.cash, 3);
    EXPECT_EQ(state.item(state.item_at(inside(crate), Cell(1, 1)))["kind"], "rope");
    EXPECT_EQ(quantity(scrap), 4) << "onto the same stack";
    EXPECT_EQ(count("rope"), 2);
    EXPECT_EQ(trading.offer("rope")["quantity"], 0);
    EXPECT_EQ(trading.add_to_basket("rope"), "顾客带来的货物不够了。");

    // Without room nothing happens at all.
    bring("machete", 1, 1);
    set_grid(crate, Cell(1, 1));
    ASSERT_EQ(trading.add_to_basket("machete"), "");
    EXPECT_EQ(trading.confirm(inside(crate)), "接收位置放不下这批货。整理空间，或换一个容器。");
    EXPECT_EQ(state.cash, 3);
    EXPECT_EQ(trading.offer("machete")["quantity"], 1);
}

// Selling what was found or made teaches trading; passing on what was bought does not.
TEST_F(Basket, teaches_by_what_was_not_bought) {
    const auto learnt = [&] { return state.inventories["shop"]["proficiency"].get("trade", 0); };
    bring("soap", 1, 12);
    trading.set_mode("buy");
    ASSERT_EQ(trading.add_to_basket("soap"), "");
    ASSERT_EQ(trading.confirm(), "");
    const Value after_buying = state.inventories["shop"]["proficiency"];
    trading.set_mode("sell");
    ASSERT_EQ(trading.add_to_basket(state.uids().back()), "");
    ASSERT_EQ(trading.confirm(), "");
    EXPECT_EQ(state.inventories["shop"]["proficiency"], after_buying);
    ASSERT_EQ(trading.add_to_basket(add("soap")), "");
    ASSERT_EQ(trading.confirm(), "");
    EXPECT_NE(state.inventories["shop"]["proficiency"], after_buying);
    EXPECT_GT(learnt(), 0);
}

// Three grenades come from him for 300. He would give 450 for such, and haggle up to 504.
TEST_F(Basket, goes_back_to_who_sold_it_for_no_more_than_he_got) {
    const auto buy_three = [&] {
        receive_plain_customer();
        const Edit customer = trading.edit_customer();
        customer["demand"]["combat_item"] = 9;
        customer["social"]["temper"] = "easy";
        bring("grenade", 3, 100);
        bring("rope", 1, 1);
        state.cash = 10000;
        trading.set_mode("buy");
        ASSERT_EQ(trading.add_to_basket("grenade", 3), "");
        ASSERT_EQ(trading.confirm(), "");
        trading.set_mode("sell");
    };
    const auto cost = [&](Int units) {
        trading.clear_basket();
        EXPECT_EQ(trading.add_to_basket(state.first_of("grenade"), units), "");
        return trading.quote().total;
    };
    buy_three();
    const Int usual = trading.sell_price(state.item(state.first_of("grenade")));
    ASSERT_GT(usual, 100);
    state.edit_item(state.first_of("grenade"))["quantity"] = 6;  // with others: he takes any of them
    EXPECT_EQ(cost(2), 200);
    EXPECT_EQ(cost(5), 300 + 2 * usual);
    ASSERT_EQ(CustomerSocial::offer_price(trading, 300 + 2 * usual + 2 * usual * 12 / 100), "");
    EXPECT_GT(trading.customer()["social"]["accepted_total"].whole(), 0) << "the others may cost more";

    EXPECT_EQ(cost(1), 100);
    ASSERT_EQ(CustomerSocial::offer_price(trading, 101), "");
    EXPECT_EQ(trading.customer()["social"]["counter"], 100) << "his own may not";
    trading.edit_customer()["bargain"]["roll"] = 0;
    EXPECT_EQ(trading.bargain_preview().total, 100);
    ASSERT_EQ(trading.confirm(), "");
    EXPECT_EQ(cost(3), 200 + usual) << "one he has back";

    // When he comes again that day he still knows.
    trading.customers.push(trading.customer());
    trading.edit_customer(1).erase("sold_today");
    trading.next_customer();
    EXPECT_EQ(cost(2), 200);
}

TEST_F(Basket, delivers_what_was_ordered) {
    trading.relationships.order =
        Dict{{"kind", "veg"},   {"quantity", 4}, {"payout", 90},    {"contact", "ahe"},
             {"issued_day", 6}, {"due_day", 8},  {"status", "open"}};
    add("veg", {{"locked", true}}, 3);
    const Int crate = add("crate"), some = add_into(crate, "veg", {}, 3);
    state.day = 9;
    EXPECT_EQ(trading.fulfill_order(), "这张订单已过期，不会扣除信誉。");
    state.day = 8;
    EXPECT_EQ(trading.fulfill_order(), "订单还缺 1 份可交付货物；留用物品不会被消耗。");
    add_grid("showcase", Cell(4, 4));
    add("veg", {}, 1, "showcase");
    EXPECT_EQ(trading.fulfill_order(),
              "订单还缺 1 份可交付货物；留用物品不会被消耗。招牌上展示的，先取回店内才能交付。");
    const Int more = add("veg", {}, 3);
    ASSERT_EQ(trading.fulfill_order(), "");
    EXPECT_FALSE(state.has_item(some));
    EXPECT_EQ(quantity(more), 2);
    EXPECT_EQ(state.cash, 240);
    EXPECT_EQ(trading.fulfill_order(), "当前没有待交付订单。");

    trading.relationships.order = Dict{{"kind", "water"}, {"quantity", 1},    {"payout", 7},
                                       {"due_day", 8},    {"contact", "ahe"}, {"status", "open"}};
    for (const Int ml : {0, 950}) add("water", {{"liquid_ml", ml}});
    EXPECT_EQ(trading.fulfill_order(), "订单还缺 1 瓶装满的水；留用物品不会被消耗。");
    const Int packed = add_into(add("bag"), "water");
    add("water");
    EXPECT_EQ(trading.fulfill_order(), "");
    EXPECT_TRUE(state.has_item(packed)) << "for the road";
}

}  // namespace
