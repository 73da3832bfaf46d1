/*
 * Plays the street story day by day on an empty shop and checks who tells which part and when.
 * Each step sets the day, lets StoryProgress::attach choose or bring a customer, and has the
 * greeting tell the node. What has been told and sold is remembered in the shop's inventory
 * record, so within a test the days build on one another and their order matters. The other tests
 * cover customers who have business of their own, a radio that has moved on meanwhile, and records
 * that must be refused.
 */
#include "items/empty_shop.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/story_progress.h"
#include "rules/trade/trading.h"

namespace {

struct StreetStory : EmptyShop {
    Trading trading{state};

    // What is told on a day, and by whom; "" when nothing is.
    std::string told_on(Int day) {
        // The queue is emptied first, so whoever stands there afterwards was brought by the story.
        // A customer whose greeting has no lines counts as nothing told.
        state.day = day;
        trading.customers = List();
        StoryProgress::attach(trading);
        if (trading.customers.empty()) return "";
        EXPECT_EQ(StoryProgress::client_error(trading.customer()), "");
        const List lines = StoryProgress::greeting(trading, trading.edit_customer());
        return lines.empty() ? "" : trading.customer()["story_node"];
    }
    void sell(const std::string& kind) {
        StoryProgress::sold(trading, trading.edit_customer(), List{Dict{{"kind", kind}, {"quantity", 1}}});
    }
    // Writes the stage straight into the shop's record, without parts or a delivery.
    void deliver_to_radio(Int stage) { state.inventories.edit("shop")["street_radio_stage"] = stage; }
    std::string record_error() {
        return StoryProgress::validation_error(state.inventories["shop"]["street_story"], state.day);
    }
};

// One story from beginning to end, where every line depends on those above it; moving a day or a
// sale changes what follows.
TEST_F(StreetStory, is_told_in_its_order) {
    EXPECT_EQ(StoryProgress::notes(state), "街坊有了近况，会记在这里。");
    EXPECT_EQ(told_on(1), "");
    EXPECT_EQ(told_on(2), "night_lamp");
    // Soap is not what he came for: the lamp stays open, the note still has him looking, and he
    // asks again on day 5.
    sell("soap");
    EXPECT_EQ(told_on(3), "");
    EXPECT_EQ(StoryProgress::notes(state), "冯叔在找电池，蜡烛也能先用。");
    const Value asked = trading.customer()["social"]["last_line"];
    EXPECT_EQ(told_on(5), "night_lamp");
    EXPECT_NE(trading.customer()["social"]["last_line"], asked);
    EXPECT_EQ(trading.customer()["demand"]["household"], 2);
    sell("candle");
    EXPECT_EQ(trading.customer()["social"]["last_line"], DialogueCopy::line("S279"));
    // The same day a second time brings nothing new, although the candle has been sold; the
    // courier comes on day 6.
    EXPECT_EQ(told_on(5), "");
    EXPECT_EQ(told_on(6), "courier_lamp");
    EXPECT_EQ(trading.customer()["social"]["last_line"], DialogueCopy::line("S280"));
    EXPECT_EQ(StoryProgress::notes(state), "冯叔买了蜡烛，先应付夜班。\n\n夜路有灯");
    EXPECT_EQ(told_on(7), "watchman_meal");
    EXPECT_EQ(told_on(8), "radio_0");
    EXPECT_EQ(told_on(9), "");
    // The stage jumps from 0 to 2, so radio_1 is never told. The new stage also has to wait: not
    // on day 9 but on day 10, and stage 3 not on day 13 but on day 14.
    deliver_to_radio(2);
    EXPECT_EQ(told_on(9), "");
    EXPECT_EQ(told_on(10), "radio_2");
    deliver_to_radio(3);
    EXPECT_EQ(told_on(13), "");
    EXPECT_EQ(told_on(14), "radio_3");
    // The arrival becomes ready on day 15, yet attach brings nobody for it.
    EXPECT_FALSE(StoryProgress::ready(state, "caravan_arrival"));
    EXPECT_EQ(told_on(15), "");  // the caravan comes by itself
    EXPECT_TRUE(StoryProgress::ready(state, "caravan_arrival"));
    EXPECT_EQ(record_error(), "");
}

TEST_F(StreetStory, is_told_by_who_comes_anyway_and_has_nothing_else_on_his_mind) {
    state.day = 2;
    trading.customers =
        List{Dict{{"contact", "ahe"}}, Dict{{"contact", "watchman_feng"}, {"demand", Dict()}}};
    // Feng is already in the queue, so he is given the node and the size stays 2; no second Feng
    // is added.
    StoryProgress::attach(trading);
    EXPECT_EQ(trading.customers.size(), 2);
    EXPECT_EQ(trading.customers[1]["story_node"], "night_lamp");

    // A visit event is business enough: he gets no node, and no one else is brought in his place.
    trading.customers = List{Dict{{"contact", "watchman_feng"}, {"visit_event", Dict{{"type", "beg"}}}}};
    StoryProgress::attach(trading);
    EXPECT_EQ(trading.customers.size(), 1);
    EXPECT_FALSE(trading.customers[0].has("story_node"));

    trading.customers = List();
    // His visit is due on day 9 and it is still day 2, so the story doesn't fetch him early.
    trading.relationships.visits = Dict{{"watchman_feng", Dict{{"due", 9}}}};
    StoryProgress::attach(trading);
    EXPECT_TRUE(trading.customers.empty());

    // Who comes for the story alone pays a cook for a dish as all neighbours do.
    state.day = 8;
    // The lamp was settled on day 5, so on day 8 the courier is brought for the story; the cook's
    // opening gives him the request for a dish.
    state.inventories.edit("shop")["opening"] = Dict{{"id", "cook"}};
    state.inventories.edit("shop")["street_story"] = Dict{{"lamp_day", 5}};
    StoryProgress::attach(trading);
    EXPECT_EQ(trading.customer()["contact"], "courier_zhou");
    EXPECT_EQ(trading.customer()["request"]["kind"], "jerky");
    EXPECT_EQ(trading.customer()["request"]["premium"], 60);
}

// The customer was queued with radio_1, but the radio has reached stage 2. The greeting goes by
// the stage and replaces his node, and a second greeting has nothing left to say.
TEST_F(StreetStory, keeps_up_with_the_radio) {
    state.day = 10;
    trading.customers = List{Dict{{"contact", "radio_jiang"}, {"story_node", "radio_1"}, {"social", Dict()}}};
    deliver_to_radio(2);
    EXPECT_EQ(StoryProgress::greeting(trading, trading.edit_customer()).size(), 2);
    EXPECT_EQ(trading.customer()["story_node"], "radio_2");
    EXPECT_TRUE(StoryProgress::greeting(trading, trading.edit_customer()).empty());
}

// All records are judged as of day 9, so a 10 lies in the future. A lamp day and a lamp kind are
// valid only together, and night_lamp can't have been seen on day 1, while day 2 passes.
TEST_F(StreetStory, record_is_checked) {
    const auto error = [](const Value& seen, const Value& lamp_day, const Value& lamp_kind) {
        return StoryProgress::validation_error(
            Dict{{"version", 1}, {"seen", seen}, {"lamp_day", lamp_day}, {"lamp_kind", lamp_kind}}, 9);
    };
    EXPECT_EQ(error(Dict{{"night_lamp", 2}}, 5, "candle"), "");
    EXPECT_EQ(error(List(), 0, ""), "街坊故事记录无效。");
    EXPECT_EQ(error(Dict(), 10, "candle"), "夜班灯记录无效。");
    EXPECT_EQ(error(Dict(), 5, "torch"), "夜班灯记录无效。");
    EXPECT_EQ(error(Dict(), 5, ""), "夜班灯交付记录不一致。");
    EXPECT_EQ(error(Dict(), 0, "battery"), "夜班灯交付记录不一致。");
    EXPECT_EQ(error(Dict{{"night_lamp", 1}}, 0, ""), "街坊回访日期无效。");
    EXPECT_EQ(error(Dict{{"radio_2", 10}}, 0, ""), "街坊回访日期无效。");
    // A node belongs to its own teller: ahe may not carry radio_0.
    EXPECT_EQ(StoryProgress::client_error(Dict{{"contact", "ahe"}, {"story_node", "radio_0"}}),
              "故事来客无效。");
}

}  // namespace
