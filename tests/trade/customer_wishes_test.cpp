// What customers ask for today, and what they will be back for.
#include "base/text.h"
#include "rules/business/small_orders.h"
#include "rules/items/item_catalog.h"
#include "rules/trade/customer_requests.h"
#include "rules/trade/customer_visits.h"
#include "rules/trade/dialogue_copy.h"
#include "trade/one_customer.h"

namespace {

struct CustomerWishes : OneCustomer {
    Dict wish(const std::string& kind, Int remaining, Int premium = 30) {
        return {{"type", "custom"}, {"kind", kind}, {"remaining", remaining}, {"premium", premium}};
    }
    const Value& request() { return trading.customer()["request"]; }
    const Value& visit(const std::string& contact) { return relations.visits[contact]; }
};

TEST_F(CustomerWishes, depend_on_the_day_and_on_who_comes) {
    const struct {
        std::string contact;
        Int index;
        std::string kind;
        Int premium;
    } DAY_5[] = {{"ahe", 0, "baked_potato", 50},
                 {"laozhou", 1, "yellow_wine", 30},
                 {"linlan", 2, "", 0},
                 {"merchant", 3, "strawberry", 30},
                 {"laozhou", 4, "toothbrush", 30}};
    for (const auto& [contact, index, kind, premium] : DAY_5) {
        Edit customer = serve(contact);
        customer.erase("request");
        CustomerRequests::ensure(customer, index, 5);
        EXPECT_EQ(request(), !kind.empty() ? wish(kind, 2, premium) : Dict()) << contact;
        if (!kind.empty()) EXPECT_EQ(customer["demand"][ItemCatalog::get_definition(kind).category], 2);
        EXPECT_EQ(customer["offers"].size(), contact == "laozhou" ? 1 : 0);
        const Value asked = customer;
        CustomerRequests::ensure(customer, index, 6);
        EXPECT_EQ(customer, asked) << "asks only once";
    }
    EXPECT_TRUE(said().text().ends_with(" 有牙刷吗？我愿意多出点钱。没有也没事，我再看看别的。"))
        << said().text();
}

TEST_F(CustomerWishes, are_counted_down_to_nothing) {
    Edit customer = serve("linlan", {{"request", wish("soap", 3)}});
    CustomerRequests::deliver(customer, "tissue", 2);
    CustomerRequests::deliver(customer, "soap", 2);
    EXPECT_EQ(request()["remaining"], 1);
    CustomerRequests::deliver(customer, "soap", 5);
    EXPECT_EQ(request()["remaining"], 0);
    EXPECT_TRUE(CustomerRequests::specifies(customer, "soap"));
    EXPECT_FALSE(CustomerRequests::custom(customer, "soap"));
}

TEST_F(CustomerWishes, are_checked_when_a_shop_is_loaded) {
    const Dict repair{
        {"type", "repair"}, {"kind", "knife"}, {"durability", 40}, {"base_fee", 9}, {"done", false}};
    const auto changed = [](Dict request, const KeyView& key, const Value& value) {
        request.set(key, value);
        return request;
    };
    const Dict visit = changed(wish("soap", 2), "origin", "visit");
    const struct {
        Value request;
        const char* error;
    } SAVED[] = {
        {Dict(), ""},
        {wish("soap", 100), ""},
        {changed(visit, "due", 1), ""},
        {repair, ""},
        {5, "顾客委托记录无效。"},
        {changed(visit, "due", 0), "回访需求记录无效。"},
        {changed(repair, "origin", "shop"), "回访需求记录无效。"},
        {wish("moon", 2), "定制需求记录无效。"},
        {wish("soap", 101), "定制需求记录无效。"},
        {wish("soap", 2, -1), "定制需求记录无效。"},
        {changed(repair, "item_uid", 0), "维修装备编号无效。"},
        {changed(changed(repair, "item_uid", 7), "done", true), "维修装备编号无效。"},
        {changed(repair, "agreed_fee", 0), "维修工钱无效。"},
        {changed(repair, "kind", "soap"), "维修委托记录无效。"},
        {changed(repair, "type", "dance"), "未知的顾客委托。"},
    };
    for (const auto& [request, error] : SAVED) EXPECT_EQ(CustomerRequests::validation_error(request), error);
}

TEST_F(CustomerWishes, for_repair_end_with_the_weapon_going_back) {
    const Dict repair{
        {"type", "repair"}, {"kind", "knife"}, {"durability", 40}, {"base_fee", 9}, {"done", false}};
    Edit customer = serve("linlan", {{"request", repair}, {"repair_attracted", true}});
    EXPECT_EQ(CustomerRequests::return_unrepaired(trading), "没有待交还的装备。");

    add_grid("repair_bench", Cell(4, 4));
    const Int knife = add("knife", {{"durability", 55}, {"repair_owner", "somebody"}}, 1, "repair_bench");
    customer["request"]["item_uid"] = knife;
    EXPECT_EQ(CustomerRequests::return_unrepaired(trading), "没有待交还的装备。");
    state.edit_item(knife)["state"]["repair_owner"] = "1_0";
    EXPECT_EQ(CustomerSocial::offer_price(trading, 10), "先把客人的装备修好交还，再谈别的吧。");
    EXPECT_EQ(CustomerRequests::return_unrepaired(trading), "");
    EXPECT_FALSE(state.has_item(knife));
    EXPECT_EQ(request(), Dict());
    EXPECT_FALSE(customer.has("repair_attracted"));

    customer["request"] = repair;  // as older games left it
    CustomerRequests::ensure(customer, 0, 2);
    EXPECT_EQ(request(), Dict());
}

TEST_F(CustomerWishes, come_back_every_four_days_from_a_friend) {
    state.day = 10;
    serve("egg_god", {{"trade_role", "buyer"}});
    relations.change_score("egg_god", 19);
    EXPECT_EQ(CustomerVisits::act(trading, "regular"), "关系达到20后，可以商量固定采购。");
    relations.change_score("egg_god", 1);
    EXPECT_EQ(CustomerVisits::act(trading, "regular"), "");
    EXPECT_EQ(
        visit("egg_god"),
        (Dict{{"kind", "boiled_egg"}, {"quantity", 6}, {"premium", 100}, {"due", 14}, {"interval", 4}}));
    EXPECT_TRUE(said().text().ends_with("。\r\n水煮蛋 ×6")) << said().text();
    EXPECT_EQ(CustomerVisits::act(trading, "regular"), "已经有这位熟客的采购约定了。");

    trading.customers = List();
    serve("ahe");
    serve("egg_god", {{"budget", 5}});
    serve("egg_god");
    CustomerVisits::attach(trading, 13);
    EXPECT_EQ(trading.customers[1]["request"], Dict());
    state.day = 15;
    CustomerVisits::attach(trading, 15);
    const Value first = trading.customers[0];
    EXPECT_EQ(first["request"]["remaining"], 6);
    EXPECT_EQ(first["demand"]["food"], 6);
    EXPECT_EQ(first["budget"], ceiled(ItemCatalog::get_definition("boiled_egg").price * 6 * 1.6));
    EXPECT_EQ(trading.customers[1]["contact"], "ahe");
    EXPECT_EQ(trading.customers[2]["request"], Dict()) << "only the first of a contact";

    CustomerVisits::finish(trading, trading.customers[2]);
    CustomerVisits::finish(trading, first);
    CustomerVisits::finish(trading, first);  // its day is no longer the appointment's
    EXPECT_EQ(visit("egg_god")["due"], 19);
    EXPECT_EQ(relations.score("egg_god"), 22);
    EXPECT_EQ(relations.standing("survivors"), 1);
}

TEST_F(CustomerWishes, can_wait_three_days) {
    state.day = 10;
    Edit customer = serve("linlan", {{"request", wish("soap", 0)}});
    EXPECT_EQ(CustomerVisits::act(trading, "later"), "这位客人没有待预约的商品。");
    customer["request"]["remaining"] = 2;
    EXPECT_EQ(CustomerVisits::act(trading, "later"), "");
    const Dict later{{"kind", "soap"}, {"quantity", 2}, {"premium", 30}, {"due", 13}, {"interval", 0}};
    EXPECT_EQ(visit("linlan"), later);
    EXPECT_EQ(request(), Dict());

    customer["request"] = wish("tissue", 2);
    EXPECT_EQ(CustomerVisits::act(trading, "later"), "已经与这位熟客约好了采购，请先处理已有约定。");
    EXPECT_EQ(CustomerVisits::act(trading, "cancel"), "");
    EXPECT_EQ(CustomerVisits::act(trading, "later"), "");
    EXPECT_EQ(visit("linlan")["kind"], "tissue");

    // What comes every four days keeps doing so; what is left is what he takes from now on.
    relations.visits.edit("linlan")["interval"] = 4;
    state.day = 13;
    CustomerVisits::attach(trading, 13);
    CustomerRequests::deliver(trading.edit_customer(), "tissue", 1);
    EXPECT_EQ(CustomerVisits::act(trading, "later"), "");
    EXPECT_EQ(visit("linlan"),
              (Dict{{"kind", "tissue"}, {"quantity", 1}, {"premium", 30}, {"due", 16}, {"interval", 4}}));
}

// Whoever fetches a booking comes for nothing else.
TEST_F(CustomerWishes, wait_for_the_day_after_a_booking) {
    state.day = 10;
    serve("merchant", {{"request", wish("soap", 2)}, {"trade_role", "both"}});
    SmallOrders::edit_data(state)["active"].push(Dict{{"contact", "merchant"}, {"due", 13}});
    EXPECT_EQ(CustomerVisits::act(trading, "later"), "");
    EXPECT_EQ(visit("merchant")["due"], 14);
    EXPECT_TRUE(
        said().text().ends_with("\r\n第13天我只取订好的货，这个第14天来买。\r\n到时只买，不带货来卖。"))
        << said().text();
}

// Otherwise he would stand there first every morning, and others would never get their turn.
TEST_F(CustomerWishes, are_put_off_by_who_sends_the_customer_away) {
    const struct {
        Int interval, remaining, due;
    } CASES[] = {{0, 2, 13}, {4, 1, 14}, {4, 0, 9}};
    for (const auto& [interval, remaining, due] : CASES) {
        state.day = 10;
        trading.customers = List();
        relations.visits.set(
            "linlan",
            Dict{{"kind", "soap"}, {"quantity", 2}, {"premium", 30}, {"due", 9}, {"interval", interval}});
        serve("linlan");
        CustomerVisits::attach(trading, 10);
        trading.edit_customer()["request"]["remaining"] = remaining;
        const Value leaving = trading.customer();
        trading.next_customer();
        EXPECT_EQ(visit("linlan")["due"], due);
        EXPECT_EQ(visit("linlan")["quantity"], 2);
        EXPECT_EQ(CustomerVisits::next_visit(trading, leaving),
                  remaining > 0 ? format_text("林岚没拿齐约好的肥皂，第%d天再来。", due) : "");
    }
}

TEST_F(CustomerWishes, can_be_given_up) {
    state.day = 10;
    relations.visits.set(
        "linlan", Dict{{"kind", "soap"}, {"quantity", 2}, {"premium", 30}, {"due", 9}, {"interval", 0}});
    serve("linlan");
    EXPECT_EQ(CustomerVisits::act(trading, "substitute"), "没有指定商品需求。");
    CustomerVisits::attach(trading, 10);
    EXPECT_EQ(CustomerVisits::act(trading, "substitute"), "");
    EXPECT_TRUE(relations.visits.empty());
    EXPECT_EQ(request(), Dict());
    EXPECT_EQ(relations.score("linlan"), 0);
}

TEST_F(CustomerWishes, are_talked_over_at_the_open_counter_only) {
    Edit customer = serve("recycler_ma", {{"trade_role", "seller"}});
    EXPECT_EQ(CustomerVisits::act(trading, "later"), "我今天只卖货，不安排采购。");
    EXPECT_EQ(CustomerVisits::act(trading, "cancel"), "");
    EXPECT_EQ(CustomerVisits::act(trading, "dance"), "未知的回访安排。");
    trading.basket.set(1, 1);
    EXPECT_EQ(CustomerVisits::act(trading, "cancel"), "请先完成或取消预选交易。");
    customer["social"]["departed"] = true;
    EXPECT_EQ(CustomerVisits::act(trading, "cancel"), "请在营业时与当前客人商量。");
    customer["social"]["departed"] = false;
    trading.trading_open = false;
    EXPECT_EQ(CustomerVisits::act(trading, "cancel"), "请在营业时与当前客人商量。");
}

TEST_F(CustomerWishes, are_noted_down_for_the_player) {
    EXPECT_EQ(CustomerVisits::note(relations), "回访约定：暂无");
    relations.visits.set("linlan", Dict{{"kind", "soap"}, {"quantity", 2}, {"due", 9}, {"interval", 0}});
    relations.visits.set("egg_god",
                         Dict{{"kind", "boiled_egg"}, {"quantity", 6}, {"due", 14}, {"interval", 4}});
    EXPECT_EQ(CustomerVisits::note(relations),
              "回访约定\n林岚：第9天，肥皂 ×2\n蛋神：第14天，水煮蛋 ×6，每4天一次");
}

}  // namespace
