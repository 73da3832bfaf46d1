/*
 * Plays the fisherman's commission through the real trading code, from his first visit to the rod
 * he gives in the end. His state lies in the shop's fishing_bond record; a new day brings him into
 * the queue, greeting him makes him speak, and gifts and sales go through the basket like other
 * trade. The steps build on each other: bait is left in batches, the wanted fish completes the
 * commission, and only then does the rod follow. The last test judges saved records alone, without
 * a shop.
 */
#include "rules/fishing/fishing_bond.h"

#include "angler.h"
#include "rules/fishing/fishing_capacity.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/customer_social.h"

namespace {

// A shop that he knows well enough, past its first lessons.
struct FishingBondTest : Angler {
    Trading& trading = cycle.trading;

    FishingBondTest() {
        state.inventories.edit("shop").erase("tutorial");
        // The call adds to the score, so the difference is passed to land on exactly 40, the
        // lowest score at which he comes.
        trading.relationships.change_score("fisher_han", 40 - trading.relationships.score("fisher_han"));
    }

    const Value& bond() { return state.inventories["shop"]["fishing_bond"]; }
    void begin(Int day) {
        state.day = day;
        trading.start_day(day);
    }
    Int visitors() { return std::ranges::count_if(trading.customers.list(), FishingBond::active); }
    // He stands at the counter and has been heard out, and what he has brought lies there.
    List meet() {
        // The index is his distance from the front of the queue. Without him it would point past
        // the end, so this is for days on which he has come.
        const auto& queue = trading.customers.list();
        trading.customer_index = std::ranges::find_if(queue, FishingBond::active) - queue.begin();
        trading.trading_open = true;
        CustomerSocial::greet(trading);
        // A gift is laid out only once he has been greeted, and an empty name means that none is
        // due.
        if (const std::string gift = FishingBond::gift_due(trading); !gift.empty())
            EXPECT_EQ(FishingBond::apply(trading, gift), "");
        return trading.customer()["social"]["speech"];
    }
    std::string take(const std::string& offer, Int count) {
        trading.set_mode("buy");
        // The basket is emptied first, so that nothing from an earlier refused attempt is paid for
        // along with this. An empty answer means that the deal went through.
        trading.clear_basket();
        const std::string refusal = trading.add_to_basket(offer, count);
        return refusal.empty() ? trading.confirm() : refusal;
    }
    std::string sell(Int fish) {
        // Selling puts an item of the shop into the basket by its uid, where buying names an
        // offer.
        trading.set_mode("sell");
        trading.clear_basket();
        const std::string refusal = trading.add_to_basket(fish, 1);
        return refusal.empty() ? trading.confirm() : refusal;
    }
};

}  // namespace

TEST_F(FishingBondTest, brings_him_every_three_days_until_he_has_his_fish) {
    // One point short, at 39, he stays away; the next day, back at 40, he comes.
    trading.relationships.change_score("fisher_han", -1);
    begin(10);
    EXPECT_EQ(visitors(), 0);
    trading.relationships.change_score("fisher_han", 1);
    begin(11);
    ASSERT_EQ(visitors(), 1);
    EXPECT_EQ(meet().size(), 2);
    EXPECT_EQ(trading.offer("fishing_bond_bait_1")["quantity"], 3);
    EXPECT_EQ(take("fishing_bond_bait_1", 2), "");
    EXPECT_EQ(state.units_of("fishing_bait_han_special"), 2);
    // Three were laid out and two are taken, so a second pair is more than the one that is left.
    EXPECT_NE(take("fishing_bond_bait_1", 2), "");

    // Between his visits he comes like anybody else. Only when his fish is there he asks for it.
    const auto come_by = [&](Int day) {
        begin(day);
        EXPECT_EQ(visitors(), 0);
        // The customer at the counter is made into him by hand, since the queue holds no visit of
        // his own today.
        trading.edit_customer()["contact"] = "fisher_han";
        CustomerSocial::greet(trading);
        return FishingBond::active(trading.customer());
    };
    EXPECT_FALSE(come_by(12));
    const Int fish = add_fish("spotted_scat", 300, in_bag());
    trading.trading_open = true;
    // The wanted fish is held back from sale as long as he hasn't asked for it.
    EXPECT_EQ(sell(fish), "老韩等着要金钱鱼，先留着，他再来问时卖给他。");
    EXPECT_TRUE(come_by(13));
    EXPECT_EQ(trading.customer()["request"]["kind"], "fresh_fish");
    // With the fish gone and the visit set to three days after the first, day 14 becomes a plain
    // visit without a catch.
    state.remove_item_tree(fish);
    state.inventories.edit("shop")["fishing_bond"]["visit_due"] = 14;

    begin(14);  // what he left is offered again, and nothing new until it has gone
    meet();
    EXPECT_EQ(trading.offer("fishing_bond_bait_1")["quantity"], 1);
    EXPECT_EQ(take("fishing_bond_bait_1", 1), "");
    begin(17);
    meet();
    // The first batch had gone by day 14, so now a second one of three is laid out, and the next
    // visit moves from 17 to 20.
    EXPECT_EQ(trading.offer("fishing_bond_bait_2")["quantity"], 3);
    EXPECT_EQ(bond()["visit_due"], 20);
    EXPECT_EQ(FishingBond::validation_error(bond(), 17), "");

    EXPECT_EQ(sell(add_fish("crucian", 300)), "这回想找的是金钱鱼，其他鱼先留着吧。");
    EXPECT_EQ(sell(add_fish("spotted_scat", 300)), "");
    EXPECT_EQ(trading.customer()["social"]["last_line"], FishingBond::THANKS);
    // The sale completes the commission. The bait he had just laid out goes with it, while the
    // creel holds 60 kg from now on and the bay becomes known, listed once.
    EXPECT_TRUE(trading.offer("fishing_bond_bait_2").is_nothing());
    EXPECT_EQ(FishingCapacity::limit_g(state), 60000);
    const auto places = cycle.exploration().known_places();
    EXPECT_EQ(std::ranges::count(places, "sunken_bay"), 1);

    ASSERT_EQ(FishingBond::gift_due(trading), "rod");
    EXPECT_EQ(FishingBond::apply(trading, "rod"), "");
    begin(20);  // he has taken it along again
    EXPECT_EQ(meet()[0], "上次那条鱼不错。答应你的归潮竿还给你留着，放柜台上，不收钱。");
    // The rod wasn't taken on day 17, so it is offered once more. Its uid is recorded when it is
    // taken, and that is how the item is found below.
    EXPECT_EQ(take(FishingBond::ROD_OFFER, 1), "");
    const Value& rod = state.item(bond()["rod_uid"].whole());
    EXPECT_TRUE(StoryItemRules::special(rod));
    // The rod is a story item and can't be disposed of.
    EXPECT_EQ(StoryItemRules::disposal_error(state, rod["uid"].whole()), StoryItemRules::NOTICE);
    EXPECT_EQ(FishingBond::validation_error(bond(), 20), "");
    // With the rod claimed nothing is left to bring him back.
    begin(30);
    EXPECT_EQ(visitors(), 0);
}

TEST_F(FishingBondTest, never_lays_out_more_than_the_save_allows) {
    begin(11);
    meet();
    const auto& offers = trading.customer()["offers"].list();
    const auto gift = std::ranges::find_if(offers, [](const Value& offer) { return offer["price"] == 0; });
    ASSERT_NE(gift, offers.end());
    const Value& kept = state.inventories["shop"];
    // The limit belongs to his offer at his visit. For another customer the same offer gives -1,
    // not a number of pieces.
    EXPECT_EQ(FishingBond::free_limit(kept, trading.customer(), *gift), 3);
    EXPECT_EQ(FishingBond::free_limit(kept, trading.customers[0], *gift), -1);
    Value other = *gift;
    // A free offer is checked by its id against the record: batch 2 hasn't been laid out yet, so a
    // copy under that name is refused.
    other.set("id", "fishing_bond_bait_2");
    EXPECT_EQ(FishingBond::purchase_error(trading, other, 1), "这份赠品已领取或尚未开放，请重新核对柜台。");
}

TEST(FishingBond, judges_a_saved_commission) {
    const auto error = [](const Dict& changes) {
        // A sound record on day 20, with the second batch partly taken. Each case changes as
        // little of it as needed to bring out one message.
        Dict bond{{"version", 2},        {"target_species", "spotted_scat"},
                  {"started_day", 11},   {"visit_due", 20},
                  {"batch", 2},          {"bait_left", 1},
                  {"bait_ready", true},  {"bait_due", 20},
                  {"completed_day", 0},  {"rod_presented", false},
                  {"rod_claimed", false}};
        for (const auto& [key, value] : changes.dict()) bond.set(key, value);
        return FishingBond::validation_error(bond, 20);
    };
    EXPECT_EQ(error({}), "");
    // Version 1 and records without a version may still name another fish; from version 2 on it
    // has to be spotted_scat.
    EXPECT_EQ(error({{"version", 1}, {"target_species", "trout"}}), "");
    EXPECT_EQ(error({{"version", Value()}, {"target_species", "trout"}}), "");
    struct Case {
        Dict changes;
        const char* expected;
    };
    // The limits follow from the rest of the record. A batch has three pieces, so four can't be
    // left; visits on days 11, 14, 17 and 20 make four batches, so a fifth can't exist. A flag
    // must be true or false, not 1, and a rod needs a completed commission before it.
    for (const Case& c : {Case{{{"version", 3}}, "钓鱼约定记录无效。"},
                          Case{{{"target_species", "trout"}}, "钓鱼约定目标鱼无效。"},
                          Case{{{"bait_left", -1}}, "钓鱼约定数值无效。"},
                          Case{{{"bait_ready", 1}}, "钓鱼约定领取标记无效。"},
                          Case{{{"bait_left", 4}}, "钓鱼约定日期或数量无效。"},
                          Case{{{"batch", 5}}, "钓鱼约定回访或饵料批次无效。"},
                          Case{{{"completed_day", 15}}, "钓鱼约定完成记录不一致。"},
                          Case{{{"rod_presented", true}}, "钓鱼奖励尚未解锁。"},
                          Case{{{"rod_uid", 5}}, "剧情鱼竿领取凭据无效。"}})
        EXPECT_EQ(error(c.changes), c.expected);
}
