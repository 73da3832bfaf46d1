// A booking from the offer to its day: who asks, for what, and what becomes of it.
#include <set>

#include "booking_shop.h"
#include "rules/business/order_progression.h"
#include "rules/trade/customer_visits.h"

namespace {

struct Bookings : BookingShop {
    void wake_on(Int day) {
        state.day = day;
        trading.start_day(day);
        trading.trading_open = true;
        EXPECT_EQ(record_error(), "");
    }
    // Everybody else waits until the one who asks has been heard.
    void call_asker() {
        while (SmallOrders::offer_for(trading).empty() && !trading.customer().empty())
            trading.customer_index += 1;
        ASSERT_FALSE(trading.customer().empty()) << "nobody asks for anything";
    }
    std::string answer(bool accept) {
        return SmallOrders::decide(trading, SmallOrders::offer_for(trading), accept);
    }
    bool somebody_asks() const { return !record()["offer"].empty(); }
};

TEST_F(Bookings, are_asked_for_from_the_second_week_on) {
    EXPECT_EQ(record()["version"], 2);
    EXPECT_FALSE(state.inventories["shop"].has("small_orders")) << "reading creates nothing";
    wake_on(6);
    EXPECT_FALSE(somebody_asks());
    wake_on(7);
    EXPECT_TRUE(somebody_asks());
    const Dict offer = record()["offer"];

    call_asker();
    const Value& asker = trading.customer();
    EXPECT_EQ(asker["social"]["speech"], Value(List{asker["social"]["last_line"]}));
    EXPECT_TRUE(said().text().ends_with("\r\n" + BulkOrders::caption(offer))) << said().text();
    EXPECT_EQ(SmallOrders::decide(trading, Dict(), true), "客人或约定已经变了，再看看吧。");
    EXPECT_EQ(answer(true), "");
    EXPECT_EQ(booking(), offer);
    EXPECT_EQ(answer(true), "客人或约定已经变了，再看看吧。") << "it was answered before";

    SmallOrders::prepare_day(trading);
    EXPECT_FALSE(somebody_asks()) << "one a day";
}

TEST_F(Bookings, come_from_whoever_is_free_to_ask) {
    wake_on(7);
    const std::string first = record()["offer"]["contact"];
    // An appointment, or a booking, and another one asks. Two of them are enough for a shop without a name.
    relations.visits.set(first,
                         Dict{{"kind", "egg"}, {"quantity", 1}, {"premium", 0}, {"due", 9}, {"interval", 0}});
    wake_on(8);
    const std::string second = record()["offer"]["contact"];
    EXPECT_NE(second, first);
    call_asker();
    EXPECT_EQ(answer(true), "");
    wake_on(9);
    const std::string third = record()["offer"]["contact"];
    EXPECT_NE(third, first);
    EXPECT_NE(third, second);
    call_asker();
    EXPECT_EQ(answer(true), "");
    wake_on(10);
    EXPECT_FALSE(somebody_asks());
    SmallOrders::raise_limit(state);
    SmallOrders::edit_data(state)["offer_day"] = 9;
    SmallOrders::prepare_day(trading);
    EXPECT_TRUE(somebody_asks());
    call_asker();
    EXPECT_EQ(answer(false), "");
    EXPECT_FALSE(somebody_asks());
    EXPECT_EQ(record()["active"].size(), 2);
}

TEST_F(Bookings, that_are_forgotten_or_given_up_disappoint) {
    relations.change_score("ahe", 1);
    relations.change_score("linlan", 20);
    book("ahe", List{OrderRequirements::line("water", 1000)}, 10);
    book("linlan", List{OrderRequirements::line("water", 1000)}, 11);
    wake_on(10);
    const Int reputation = relations.reputation;
    EXPECT_EQ(trading.customers[0]["bulk_order"], "small_of_ahe");
    EXPECT_EQ(record()["active"].size(), 2);
    state.day = 11;
    EXPECT_EQ(SmallOrders::news(state).lines(),
              (Lines{"阿禾昨天没拿齐约好的货：关系−2，信誉−1。", "林岚今天来取约好的货：净水1升。"}));
    wake_on(11);
    EXPECT_EQ(record()["active"].size(), 1);
    EXPECT_EQ(relations.score("ahe"), 0) << "there is nothing below";
    EXPECT_EQ(relations.reputation, reputation - 1);

    while (trading.customer()["bulk_order"] != "small_of_linlan") trading.customer_index += 1;
    EXPECT_FALSE(BulkOrders::active(trading).empty());
    EXPECT_EQ(SmallOrders::abandon(trading, Dict{{"id", "small_of_linlan"}}), "约定已经变化。");
    EXPECT_EQ(SmallOrders::abandon(trading, booking()), "");
    EXPECT_TRUE(BulkOrders::active(trading).empty()) << "he stops buying";
    EXPECT_EQ(relations.score("linlan"), 18);
    EXPECT_EQ(relations.reputation, reputation - 2);
    EXPECT_EQ(BulkOrders::client_error(trading.customer(), record(), 11), "");
}

TEST_F(Bookings, for_one_day_are_both_served_by_whoever_opens_in_time) {
    for (const char* contact : {"ahe", "linlan"})
        book(contact, List{OrderRequirements::line("water", 1000)}, 10);
    wake_on(10);
    const auto served_from = [&](Int minute) {
        wake_on(10);
        state.minute = minute;
        trading.schedule_remaining_hours();
        return trading.customers.size();
    };
    const Int latest = trading.latest_opening();
    EXPECT_EQ(state.time_text(latest), "20:30");
    EXPECT_EQ(served_from(latest - 1), 2);
    EXPECT_EQ(served_from(latest), 1);
}

// One thing at a time: the appointment waits for his next visit, also when the shop opens and everybody is
// asked again what he wants.
TEST_F(Bookings, go_before_an_appointment_for_the_same_day) {
    book("doctor_shen", List{OrderRequirements::line("water", 1000)}, 10);
    relations.visits.set(
        "doctor_shen", Dict{{"kind", "egg"}, {"quantity", 1}, {"premium", 0}, {"due", 10}, {"interval", 0}});
    wake_on(10);
    const auto visits = [&] {
        std::vector<Value> visits;
        for (const Value& customer : trading.customers.list()) {
            if (customer["contact"] == "doctor_shen") visits.push_back(customer);
        }
        return visits;
    };
    const Int purse = visits()[0]["budget"].whole();
    relations.change_reputation(-1000);  // people come with less money
    trading.lock_display();
    trading.schedule_remaining_hours();
    ASSERT_EQ(visits().size(), 1u);
    EXPECT_EQ(trading.customer()["contact"], "doctor_shen") << "nobody is served before him";
    EXPECT_EQ(BulkOrders::client_error(trading.customer(), record(), 10), "");
    EXPECT_TRUE(trading.customer()["request"].empty());
    EXPECT_GE(trading.customer()["budget"].whole(), purse) << "he still can pay for what he booked";
    wake_on(11);
    EXPECT_EQ(visits()[0]["request"]["origin"], "visit");
}

// The guard wants nothing but what she has booked. The goods on show draw somebody who does.
TEST_F(Bookings, leave_other_wishes_to_whoever_is_drawn_by_the_goods_on_show) {
    const Int showcase = state.add_item("showcase", "shop", state.first_space("showcase", "shop"));
    ASSERT_GT(state.add_item("machete", state.inner_id(showcase), Cell(0, 0)), 0);
    book("linlan", List{OrderRequirements::line("water", 1000)}, 10);
    wake_on(10);
    trading.lock_display();
    const auto& all = trading.customers.list();
    const auto drawn = std::ranges::find_if(all, Trading::is_drawn_by_display);
    ASSERT_NE(drawn, all.end());
    EXPECT_EQ((*drawn)["contact"], "linlan");
    EXPECT_GT((*drawn)["demand"]["weapon"].whole(), 0);
    EXPECT_TRUE((*drawn)["offers"].empty());
}

// Many shops, from poor to famous, for a year: whatever is asked for can be saved, delivered and paid.
TEST_F(Bookings, grow_with_the_shop) {
    const auto draw = [&](Int seed) {
        Dict offer{{"id", "small"},
                   {"customer", "1"},
                   {"contact", "ahe"},
                   {"kind", SmallOrders::KINDS[seed % 8]},
                   {"issued", state.day}};
        Random chance(seed);
        OrderProgression::enrich(state, offer, chance, relations.reputation);
        BulkOrders::expand(offer, chance, false);
        return offer;
    };
    struct Shop {
        Int day;
        bool radio, licence;
        Int camps, reputation;
        Dict chances;  // out of all that may come
    };
    const Shop shops[] = {
        {7, false, false, 0, 50, {{"small", 2}}},
        {14, true, false, 0, 50, {{"small", 2}, {"camp", 2}}},
        {30, false, true, 0, 50, {{"small", 2}, {"camp", 3}, {"professional", 2}}},
        {30, true, true, 2, 50, {{"small", 2}, {"camp", 5}, {"professional", 2}, {"caravan", 2}}},
        {30, true, true, 2, 100, {{"small", 2}, {"camp", 5}, {"professional", 2}, {"caravan", 4}}}};
    add("stove", {{"facility_level", 2}});
    add("soil");
    add("purifier");
    add("brewery");
    add("repair_bench");
    std::set<std::string> wishes;
    for (const auto& [day, radio, licence, camps, reputation, chances] : shops) {
        state.day = day;
        relations.reputation = reputation;
        Edit shop = state.inventories.edit("shop");
        shop["order_radio_ready"] = radio;
        shop["business_goal"] = Dict{{"license_day", licence ? day : 0}};
        SmallOrders::edit_data(state)["counts"] = Dict{{"camp", camps}};
        SmallOrders::edit_data(state)["offer_day"] = day;
        Int all = 0;
        for (const auto& [tier, chance] : chances.dict()) all += chance.whole();
        constexpr Int DRAWS = 1000;
        Dict drawn;
        for (Int seed = 0; seed < DRAWS; ++seed) {
            const Dict offer = draw(seed);
            drawn.edit()[offer["tier"]] += 1;
            wishes.insert(offer["tier"].text() + " " + offer["kind"].text() +
                          offer["lines"][0]["mode"].text());
            SmallOrders::edit_data(state)["offer"] = offer;
            ASSERT_EQ(record_error(), "") << to_text(offer);
        }
        EXPECT_EQ(drawn.size(), chances.size());
        for (const auto& [tier, chance] : chances.dict())
            EXPECT_NEAR(drawn[tier].number() / DRAWS, chance.number() / static_cast<double>(all), 0.05)
                << tier.text() << " on day " << day;
    }
    EXPECT_EQ(wishes.size(), 9u + 2 + 5 + 3) << "sorts of wishes in the four tiers";
}

TEST_F(Bookings, bring_a_blueprint_once_and_then_what_is_rare) {
    state.day = 30;
    const Dict camp{{"tier", "camp"},
                    {"focus", ""},
                    {"reward", "bp_longlife_filter"},
                    {"reward_count", 1},
                    {"lines", List{OrderRequirements::line("water", 1000)}}};
    EXPECT_EQ(OrderProgression::finish(state, camp), "bp_longlife_filter");
    EXPECT_EQ(record()["counts"], Value(Dict{{"camp", 1}, {"water", 1}}));
    EXPECT_EQ(record()["rewards"], Value(Dict{{"bp_longlife_filter", 1}}));
    EXPECT_EQ(OrderProgression::finish(state, camp), "precision_bearing");
    EXPECT_EQ(record()["rewards"], Value(Dict{{"bp_longlife_filter", 1}, {"precision_bearing", 1}}))
        << "one that the shop has come by since then is replaced";
    EXPECT_EQ(record()["rewarded"], Value(List{"camp:"}));
    EXPECT_EQ(record_error(), "");
}

TEST_F(Bookings, say_what_comes_on_top_and_what_still_helps) {
    EXPECT_EQ(OrderProgression::rewards_text(Dict()), "整单完成另付15%");
    EXPECT_EQ(OrderProgression::rewards_text(
                  Dict{{"tier", "camp"}, {"reward", "filter_membrane"}, {"reward_count", 1}}),
              "整单完成另付25% · 高效滤膜×1");
    Dict filled = OrderRequirements::line("soap", 2);
    filled.set("given", 2);
    const Dict booking{{"lines", List{filled, OrderRequirements::line("towel", 2)}}};
    EXPECT_EQ(SmallOrders::matching_line(booking, Dict{{"kind", "soap"}}), -1);
    EXPECT_EQ(SmallOrders::matching_line(booking, Dict{{"kind", "towel"}}), 1);
}

}  // namespace
