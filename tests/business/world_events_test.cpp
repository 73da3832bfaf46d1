/*
 * Checks the town's calendar of events: when they come, who tells of them, what news of them
 * costs, and how they move prices, deliveries, encounters and customers. The record lies in the
 * shop's inventory under world_events and is read together with state.day, so a test sets the day
 * and wakes before it looks. Tests that need a certain event walk the calendar day by day until it
 * starts. Customers are changed in place and their offers marked, so that the same adjustment can
 * run again without adding up.
 */
#include "rules/business/world_events.h"

#include <gtest/gtest.h>

#include "base/text.h"
#include "trade/one_customer.h"

namespace {

struct TownEvents : OneCustomer {
    TownEvents() { WorldEvents::ensure(state); }

    const Value& event(Int place) const { return WorldEvents::data(state)["events"][place]; }
    Edit record() { return state.inventories.edit("shop")["world_events"]; }
    std::string error() const { return WorldEvents::validation_error(WorldEvents::data(state), state.day); }
    Lines wake_on(Int day) {
        state.day = day;
        return WorldEvents::advance(state, relations);
    }
    // It is the first day of such an event.
    void begin(const std::string& kind) {
        // On a quiet day there is no kind to match, so the walk goes on. If the event starts today
        // nothing moves; if it is already under way, the walk goes round to its next turn, since
        // only its first day will do.
        while (WorldEvents::active(state)["kind"] != kind || WorldEvents::active(state)["start"] != state.day)
            wake_on(state.day + 1);
    }
};

TEST_F(TownEvents, follow_each_other_with_a_few_quiet_days) {
    const std::string KINDS[] = {"zombies", "food", "caravan", "water", "festival", "blockade"};
    EXPECT_EQ(event(0)["start"], 8);
    EXPECT_EQ(event(0)["end"], 10);
    Int begun = 0, last_day = 0;
    for (Int day = 1; day <= 200; ++day) {
        SCOPED_TRACE(day);
        const Lines news = wake_on(day);
        ASSERT_EQ(error(), "");
        EXPECT_TRUE(wake_on(day).empty()) << "nothing is told twice";
        const Value& today = WorldEvents::active(state);
        if (!today.empty() && today["start"] == day) {
            // The kinds take turns in the fixed order above: at the seventh event begun is 6, and
            // 6 % 6 is 0, zombies again.
            const std::string& name = WorldEvents::name(KINDS[begun % 6]);
            EXPECT_EQ(today["kind"], KINDS[begun % 6]);
            EXPECT_EQ(today["source"], "营地公告");
            EXPECT_EQ(news, Lines{format_text("%s开始，第%d天结束。", name, today["end"])});
            if (begun > 0) {
                // Counted from the last day of one event to the first of the next: after an end on
                // day 10 the next starts on day 13, 14 or 15, with two to four quiet days between.
                EXPECT_GE(day - last_day, 3);
                EXPECT_LE(day - last_day, 5);
            }
            last_day = today["end"].whole();
            ++begun;
        } else {
            // The day after an event has one line as well. Without the check of begun, last_day 0
            // would make day 1 look like such a day.
            EXPECT_EQ(news.size(), begun > 0 && day == last_day + 1 ? 1u : 0u);
        }
    }
    EXPECT_GT(begun, 20);
    EXPECT_EQ(WorldEvents::data(state)["notices"].size(), 12);
}

TEST_F(TownEvents, spare_a_shop_that_never_had_any) {
    state.inventories.edit("shop").erase("world_events");
    state.day = 20;
    // The calendar is laid out from day 20 on, so the first event comes three days later, on 23,
    // and not on day 8, which is long past.
    WorldEvents::ensure(state, true);
    EXPECT_EQ(event(0)["kind"], "zombies");
    EXPECT_EQ(event(0)["start"], 23);
}

TEST_F(TownEvents, are_foretold_by_those_who_like_the_shop) {
    relations.change_score("linlan", 15);
    relations.change_score("watchman_feng", 25);
    relations.change_score("guard_ren", 100);  // asked only if the two before him keep quiet
    EXPECT_TRUE(wake_on(5).empty());
    EXPECT_EQ(wake_on(6).size(), 1u);
    EXPECT_EQ(event(0)["source"], Relationships::get_contact("guard_ren").name);
    EXPECT_EQ(WorldEvents::headline(state), "僵尸暴动 · 2天后");

    // Forgetting the event lets it be foretold once more. This time watchman_feng speaks, so
    // guard_ren isn't asked.
    record()["events"][0]["known"] = false;
    EXPECT_EQ(wake_on(7), Lines{Relationships::get_contact("watchman_feng").name +
                                "留言：僵尸暴动，第8～10天。备好弹药，或留店生产，等待护卫清理。"});
    wake_on(8);
    EXPECT_EQ(event(0)["source"], "营地公告");
    // Today counts: 8, 9 and 10 are three days.
    EXPECT_EQ(WorldEvents::headline(state), "僵尸暴动 · 剩余3天");
    wake_on(11);
    EXPECT_EQ(WorldEvents::headline(state), "营地平稳 · 查看情报");
}

TEST_F(TownEvents, are_sold_as_news_until_they_are_known) {
    state.cash = 99;
    state.day = 4;
    EXPECT_EQ(WorldEvents::preview_intel(state)["error"], "暂时没有新的特殊情报。");
    state.day = 5;
    const Dict too_dear = WorldEvents::preview_intel(state);
    EXPECT_EQ(too_dear, (Dict{{"id", "world_0"},
                              {"day", 5},
                              {"price", 100},
                              {"topic", "道路情报"},
                              {"start", 8},
                              {"error", "现金不足。"}}));
    EXPECT_EQ(WorldEvents::buy_intel(state, too_dear), "现金不足。");
    state.cash = 130;
    // There is enough money now, but the quote still carries the old refusal. It has to fit the
    // present state, so the player must look again before he can buy.
    EXPECT_EQ(WorldEvents::buy_intel(state, too_dear), "情报已更新或已经得知，请重新查看。");
    const Dict quote = WorldEvents::preview_intel(state);
    EXPECT_EQ(WorldEvents::buy_intel(state, quote), "");
    EXPECT_EQ(state.cash, 30);
    EXPECT_EQ(event(0)["paid"], 100);
    EXPECT_EQ(WorldEvents::data(state)["notices"], List{"特殊情报：僵尸暴动，第8～10天。"});
    EXPECT_EQ(error(), "");
    EXPECT_EQ(WorldEvents::buy_intel(state, quote), "情报已更新或已经得知，请重新查看。");
    EXPECT_EQ(WorldEvents::preview_intel(state)["id"], "");
}

TEST_F(TownEvents, move_prices) {
    struct Price {
        const char* kind;
        double buying, selling;
    };
    const std::pair<const char*, std::vector<Price>> EVENTS[] = {
        {"zombies", {{"meal", 1, 1}, {"ammo", 1, 1}}},
        {"food", {{"veg", 1.25, 1.2}, {"meal", 1.6, 1.4}, {"scrap", 1, 1}, {"feed", 1, 1}}},
        {"caravan", {{"scrap", 0.85, 1}, {"ammo", 1, 1}, {"meal", 1, 1}}},
        {"water", {{"water", 1.4, 1.25}, {"raw_water", 1, 1}, {"meal", 1, 1}}},
        {"festival", {{"veg", 1, 1.2}, {"rice_wine", 1, 1.2}, {"scrap", 1, 1}}},
        {"blockade", {{"scrap", 1.25, 1}, {"ammo", 1.25, 1}, {"stove", 1, 1}, {"nonsense", 1, 1}}},
    };
    for (const auto& [event, prices] : EVENTS) {
        SCOPED_TRACE(event);
        begin(event);
        // One side has to be a std::string, or two pointers would be compared instead of the
        // words.
        EXPECT_EQ(WorldEvents::delivery_delay(state), event == std::string("blockade") ? 1 : 0);
        EXPECT_EQ(WorldEvents::encounter(state, "homes", 0.5), event == std::string("zombies") ? 0.65 : 0.5);
        for (const auto& [kind, buying, selling] : prices) {
            EXPECT_EQ(WorldEvents::factor(state, kind), buying) << kind;
            EXPECT_EQ(WorldEvents::factor(state, kind, false), selling) << kind;
        }
    }
}

TEST_F(TownEvents, change_what_customers_bring_and_want) {
    struct Change {
        const char *event, *kind;
        Int units, price;  // of 5 that cost 10
        Dict wishes;
    };
    const Dict wishes{{"food", 1}, {"water", 1}};
    // The prices are 10 times a factor, with halves rounded up: 8.5 becomes 9 in the caravan and
    // 12.5 becomes 13 in the blockade. Rows of one event stand together, so begin finds the second
    // already on its day.
    const Change CHANGES[] = {
        {"caravan", "scrap", 6, 9, wishes},
        {"caravan", "intel", 5, 9, wishes},
        {"water", "raw_water", 6, 10, {{"food", 1}, {"water", 3}}},
        {"water", "water_2l", 5, 14, {{"food", 1}, {"water", 3}}},
        {"festival", "meal", 5, 10, {{"food", 3}, {"water", 1}}},
        {"blockade", "scrap", 5, 13, wishes},
    };
    for (const Change& change : CHANGES) {
        SCOPED_TRACE(std::string(change.event) + " " + change.kind);
        begin(change.event);
        trading.customers = List();
        serve("ahe", {{"demand", wishes}, {"offers", List{offer(change.kind, 5, 10)}}});
        auto expect = [&] {
            // The second pass must change nothing: 6 units don't become 7, nor does a price of 9
            // fall to 8.
            WorldEvents::adjust_customers(trading);
            WorldEvents::adjust_customers(trading);
            const Value& found = trading.customers[0];
            EXPECT_EQ(found["offers"][0]["quantity"], change.units);
            EXPECT_EQ(found["offers"][0]["price"], change.price);
            EXPECT_EQ(found["demand"], change.wishes);
        };
        expect();
        // Opening the shop makes the prices anew. More than six of a thing nobody brings.
        trading.edit_customer(0)["offers"][0]["price"] = 10;
        // This mark tells that the price is done, so it has to go before 10 is adjusted anew.
        // Units and wishes must stay as the first pass left them.
        trading.edit_customer(0)["offers"][0].erase("world_priced");
        expect();
    }
}

TEST_F(TownEvents, take_some_food_from_the_shelves_once) {
    begin("food");
    List offers;
    for (Int place = 0; place < 200; ++place) {
        Dict meal = offer("meal", 2, 10);
        meal.set("id", format_text("meal_%d", place));
        offers.push(meal);
    }
    serve("ahe", {{"offers", offers}});
    auto left = [&] {
        WorldEvents::adjust_customers(trading);
        Int units = 0;
        for (const Value& meal : trading.customer()["offers"].list()) units += meal["quantity"].whole();
        return units;
    };
    const Int units = left();
    // Of the 400 units, 200 offers of two, between 51 and 109 have to be gone.
    EXPECT_GT(units, 400 - 110);
    EXPECT_LT(units, 400 - 50);
    // With the marks erased the offers are priced anew, yet the count must stay: the loss isn't
    // taken a second time.
    for (Int place = 0; place < 200; ++place) trading.edit_customer()["offers"][place].erase("world_priced");
    EXPECT_EQ(left(), units);

    // Who only sells keeps his last unit, or he would come for nothing.
    for (const std::string role : {"both", "seller"}) {
        bool sold_out = false;
        for (Int visit = 0; visit < 20; ++visit) {
            const Dict meal = offer("meal", 1, 10);
            serve("ahe", {{"id", std::to_string(visit)}, {"trade_role", role}, {"offers", List{meal}}});
            sold_out |= left() == 0;
        }
        EXPECT_EQ(sold_out, role == "both");
    }
}

TEST_F(TownEvents, leave_alone_who_comes_for_something_else) {
    begin("blockade");
    const Dict goods{{"offers", List{offer("scrap", 1, 10)}}};
    for (const std::string errand : {"bulk_order", "tutorial_visit", "visit_event"}) {
        Edit customer = serve("ahe", goods);
        customer[errand] = true;
        // A visit event is a record with a type, not a bare true like the other two errands.
        if (errand == "visit_event") customer[errand] = Dict{{"type", "beg"}, {"done", false}};
    }
    // A copy, as the adjustment works on the list itself. Comparing the lists whole covers offers,
    // prices and marks of the three visitors at once.
    const List before = trading.customers;
    WorldEvents::adjust_customers(trading);
    EXPECT_EQ(trading.customers, before);
}

TEST_F(TownEvents, that_are_damaged_are_recognised) {
    wake_on(12);
    const Value sound = WorldEvents::data(state);
    // Each entry spoils a valid record of day 12, when the first event, days 8 to 10, is over.
    // Some values miss by very little: evaluated_day 13 is one day ahead, end 11 one day too long,
    // and 8.0 is a double where a whole number is wanted.
    const std::pair<std::function<void(Edit)>, const char*> DAMAGES[] = {
        {[](Edit record) { record["version"] = 2; }, "营地事件版本无效。"},
        {[](Edit record) { record["seed"] = -1; }, "营地事件日历无效。"},
        {[](Edit record) { record["evaluated_day"] = 13; }, "营地事件记录无效。"},
        {[](Edit record) { record["notices"] = "none"; }, "营地事件记录无效。"},
        {[](Edit record) { record["events"][0]["kind"] = "flood"; }, "营地事件类型无效。"},
        {[](Edit record) { record["events"][1]["id"] = "world_0"; }, "营地事件类型无效。"},
        {[](Edit record) { record["events"][0]["start"] = 8.0; }, "营地事件日期无效。"},
        {[](Edit record) { record["events"][0]["end"] = 11; }, "营地事件排期无效。"},
        {[](Edit record) { record["events"][0]["paid"] = 50; }, "营地事件排期无效。"},
        {[](Edit record) {
             // Here the pair is wrong: who has paid 100 for the news must know it.
             record["events"][0]["known"] = false;
             record["events"][0]["paid"] = 100;
         },
         "营地事件排期无效。"},
        {[](Edit record) { record["next_start"] = 9; }, "营地事件后续排期无效。"},
        {[](Edit record) { record["notices"] = List{1}; }, "营地留言格式无效。"},
    };
    EXPECT_EQ(WorldEvents::validation_error(sound, 12), "");
    EXPECT_EQ(WorldEvents::validation_error(List(), 12), "营地事件版本无效。");
    for (const auto& [damage, sentence] : DAMAGES) {
        Value record = sound;
        damage(record);
        EXPECT_EQ(WorldEvents::validation_error(record, 12), sentence);
    }
}

}  // namespace
