// Worlds that come back: from today's saves, and from those of earlier versions.
#include "damage.h"
#include "rich_shop.h"
#include "rules/business/long_term_goal.h"
#include "rules/day/snapshot_migrations.h"
#include "rules/expedition/survival.h"
#include "rules/facilities/cooking.h"
#include "rules/facilities/purification.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/relationships.h"
#include "rules/trade/trading.h"

namespace {

// The shop of a save in which these places are different.
class Restored : public Shop {
public:
    // Loads a rich shop's world with the given places changed and checks three things on the way:
    // the snapshot handed in stays as it was, the shop's own new snapshot has no error, and a
    // second shop loaded from that one saves exactly the same again. The last would fail if some
    // old value were brought up to date only at the second loading.
    explicit Restored(const std::vector<std::pair<const char*, Value>>& changes) {
        Value world = RichShop().cycle.snapshot().world();
        // In the order given, so a later change can reach into what an earlier one has put there,
        // as weekly/bills does after weekly.
        for (const auto& [path, value] : changes) change(world, path, value);
        const SaveSnapshot saved(world), before = saved;
        EXPECT_EQ(cycle.restore(saved), "");
        EXPECT_TRUE(saved == before);
        const SaveSnapshot now = cycle.snapshot();
        EXPECT_EQ(now.error(), "");
        Shop again;
        EXPECT_EQ(again.cycle.restore(now), "");
        EXPECT_TRUE(again.cycle.snapshot() == now) << "something has still not come to today's form";
    }
    Value saved(const KeyView& key) const { return cycle.snapshot().world()[key]; }
};
const Value GONE;
constexpr Int YESTERDAY = RichShop::DAY - 1;

// The bad values are of several sorts: below zero, of the wrong type, or a day still to come. None
// leads to a refusal; defaults take their place.
TEST(Restore, gives_a_first_shop_all_that_came_later) {
    // Nobody has checked what an old save says under a name that means something only since.
    const Restored shop({{"schema", 1},
                         {"survival", Dict{{"stamina", -5}}},
                         {"display", 7},
                         {"price_tier", "cheap"},
                         {"relationships", List()},
                         {"purification_day", 99},
                         {"cooking_day", "today"},
                         {"long_term", Dict{{"delivered_days", List{1, 2, 3}}}},
                         {"customers/1/bargain", GONE},
                         {"minute", GONE},
                         {"weekly", GONE}});
    EXPECT_EQ(shop.saved("schema"), 13);
    EXPECT_EQ(shop.cycle.survival().stamina, 100);
    EXPECT_EQ(shop.cycle.survival().last_day, YESTERDAY);
    EXPECT_EQ(shop.saved("display"), (Dict{{"day", 0}, {"profile", -1}, {"scores", List{0, 0, 0}}}));
    EXPECT_EQ(shop.trading.price_tier, "normal");
    EXPECT_EQ(shop.trading.relationships.reputation, Relationships().reputation);
    EXPECT_EQ(shop.cycle.purification().last_day, YESTERDAY);
    EXPECT_EQ(shop.cycle.cooking().last_day, YESTERDAY);
    EXPECT_TRUE(shop.cycle.long_term().delivered_days.empty());
    EXPECT_EQ(shop.trading.customers[1]["bargain"]["used"], false);
    // 420 minutes make 7 hours. The evening save below lacks its minute too and gets 1080, which
    // makes 18 hours.
    EXPECT_EQ(shop.state.minute, 420);
    EXPECT_EQ(shop.cycle.weekly().record, WeeklyBusiness::fresh(RichShop::DAY + 7));

    EXPECT_EQ(Restored({{"schema", 10}, {"survival/health", 0}}).cycle.survival().health, 100);
    const Restored evening({{"schema", 2}, {"phase", "evening"}, {"display", GONE}, {"minute", GONE}});
    EXPECT_EQ(evening.state.minute, 1080);
    EXPECT_EQ(evening.trading.display_day, RichShop::DAY);
}

TEST(Restore, tells_in_the_morning_what_has_changed) {
    const Dict bill{{"due", 7},  {"amount", 500}, {"security", 0},
                    {"fee", 50}, {"paid", 0},     {"deferred", true}};
    const Restored shop(
        {{"morning_report", List{"休息完毕。", "2份食物变质了。", "1份食物临期。", "下雨了。"}},
         {"weekly/version", 2},
         {"weekly/bills", List{bill}},
         {"customers/1/offers/2/price", 80},
         {"customers/1/offers/2/base_price", 100}});
    // The two lines about food are gone, the other two keep their order, and the notices come
    // after them. Day 16 is today's 9 plus a week.
    EXPECT_EQ(
        shop.cycle.morning_report,
        (List{"休息完毕。", "下雨了。",
              "租约规则已更新，原欠款保留并给予一周补缴期。第16天结束前须结清全部租金；未结清将终止租约。",
              "已校正旧供货单的升级设备报价，已购设备保持原样。"}));
    const Value& stove = shop.trading.customers[1]["offers"][2];
    EXPECT_GT(stove["base_price"].whole(), 100);
    // The old discount survives: 80 of 100 is 0.8, so a new base price of, say, 250 would give
    // 200.
    EXPECT_EQ(stove["price"], rounded(0.8 * stove["base_price"].number()));
}

// Neither is a reason to refuse the whole shop.
TEST(Restore, gets_over_a_lost_speech_and_a_basket_without_end) {
    // Built only to learn the crate's uid and to make a proper social record. Restored builds its
    // own rich shop by the same steps, so the uid fits there too.
    RichShop rich;
    const Int crate = rich.state.first_of("crate");
    CustomerSocial::ensure(rich.trading.customers.edit()[1], RichShop::DAY, 1);
    Value social = rich.trading.customers[1]["social"];
    social.erase("speech");
    social.set("speech_index", 3);
    Restored shop(
        {{"customers/1/social", social}, {"trade_mode", "sell"}, {"basket", Dict{{crate, INT64_MAX / 2}}}});
    EXPECT_EQ(shop.trading.customers[1]["social"]["speech_index"], 0);
    // Loading has accepted the huge count; after this call the basket holds the one crate there
    // is.
    shop.trading.forget_missing_goods();
    EXPECT_EQ(shop.trading.basket, (Dict{{crate, 1}}));
}

TEST(Restore, opens_no_counter_when_the_lease_is_over) {
    const std::vector<std::pair<const char*, Value>> open{{"phase", "open"}, {"display/day", RichShop::DAY}};
    // The same save without an ended lease does open the counter, so the false at the end can only
    // come from the lease.
    EXPECT_TRUE(Restored(open).trading.trading_open);
    auto ended = open;
    const Dict lease = WeeklyBusiness::fresh(14);
    // The fresh record has to go in before its parts, or it would replace them. One unpaid bill of
    // 500 without a fee makes the ended_debt of 500.
    ended.insert(
        ended.end(),
        {{"weekly", lease},
         {"weekly/bills",
          List{Dict{
              {"due", 7}, {"amount", 500}, {"security", 0}, {"fee", 0}, {"paid", 0}, {"deferred", false}}}},
         {"weekly/deadline", RichShop::DAY},
         {"weekly/ended_day", RichShop::DAY},
         {"weekly/ended_debt", 500}});
    EXPECT_FALSE(Restored(ended).trading.trading_open);
}

TEST(Restore, splits_old_stacks_and_keeps_count_of_what_was_found) {
    Shop shop;
    ASSERT_EQ(shop.cycle.restore(SaveSnapshot(insured_outing(RichShop().cycle.snapshot().world()))), "");
    Exploration& outing = shop.cycle.exploration();
    const std::string bag = outing.bag_grid();
    const Dict found_today{{"loot_day", RichShop::DAY}};
    const Int scrap = shop.state.add_item("scrap", bag, shop.state.first_space("scrap", bag), 1, found_today);
    outing.record.edit("loot_uids").push(scrap);
    Value world = shop.cycle.snapshot().world();
    world.set("stack_policy", 1);
    world.edit("items")[scrap]["quantity"] = 12;
    const Int next_uid = world["next_uid"].whole();
    ASSERT_EQ(SnapshotMigrations::bring_up_to_date(world), "");
    // The 12 pieces of scrap become three stacks: one keeps the old uid and two take new ones.
    EXPECT_EQ(world["next_uid"], next_uid + 2);
    List found;
    for (const auto& [uid, item] : world["items"].dict()) {
        if (item["state"].has("loot_day")) found.push(uid);
    }
    EXPECT_EQ(found.size(), 3);
    EXPECT_EQ(world["exploration"]["loot_uids"], found);
}

// Whoever was out in the town when he saved comes home from there, however old his game.
TEST(Restore, goes_on_with_an_outing_of_any_age) {
    const Value home = RichShop().cycle.snapshot().world(), town = insured_outing(home);
    // An outing with a path and a status but no battle, progress or start_uid, which loading has
    // to work out. The battle is set in alley, the last place of the path; homes, passed on the
    // way, gets progress 10, and street, where the path begins, gets none.
    const Dict setting_out{{"status", "combat"},
                           {"day", RichShop::DAY},
                           {"bag", town["exploration"]["bag"]},
                           {"path", List{"street", "homes", "alley"}},
                           {"cleared", List()}};
    const Restored fighting({{"schema", 9}, {"exploration", setting_out}});
    const Value& fight = fighting.cycle.exploration().record;
    EXPECT_EQ(fight["battle"]["node"], "alley");
    EXPECT_EQ(fight["battle"]["retreat"], 0);
    EXPECT_EQ(fight["progress"], (Dict{{"homes", 10}}));
    EXPECT_EQ(fight["start_uid"], fighting.state.next_uid);

    Value lost = setting_out;
    lost.set("battle", fight["battle"]);
    // A battle already lost when the game was saved is settled by the loading: the result says
    // defeated and the player's health comes out as 30.
    lost.edit("battle")["status"] = "lost";
    lost.edit("battle")["health"] = 0;
    const Restored beaten({{"schema", 10}, {"exploration", lost}});
    EXPECT_EQ(beaten.cycle.exploration().record["result"]["outcome"], "defeated");
    EXPECT_EQ(beaten.cycle.survival().health, 30);

    Value searching = town["exploration"];
    for (const KeyView& later : {KeyView("journeys"), KeyView("stage_mode"), KeyView("pending"),
                                 KeyView("first_gun_secured"), KeyView("tutorial_uid"), KeyView("insurance")})
        searching.erase(later);
    const Restored in_the_market({{"schema", 11}, {"exploration", searching}});
    EXPECT_EQ(in_the_market.cycle.exploration().record["stage_mode"], true);
}

TEST(Restore, changes_everything_before_it_tells_anybody_or_nothing) {
    RichShop shop;
    ASSERT_EQ(shop.cycle.restore(shop.cycle.snapshot()), "");
    const SaveSnapshot before = shop.cycle.snapshot();
    Value later = before.world();
    change(later, "cash", 777);
    change(later, "trade_mode", "sell");
    change(later, "phase", "evening");
    change(later, "display/day", RichShop::DAY);
    std::string told;
    const auto note = [&](const char* who) {
        // The name is copied because note has returned by the time the listener is called. The
        // rest goes by reference and outlives the listeners, being declared before them.
        return [&, who] {
            told += who;
            EXPECT_TRUE(shop.cycle.snapshot().world() == later);
        };
    };
    const Listening hears[] = {shop.cycle.changed.listen(note("cycle ")),
                               shop.trading.changed.listen(note("trading ")),
                               shop.state.changed.listen(note("state "))};
    // Has all the good changes and one bad one, so half a load would show in the comparison below.
    Value broken = later;
    change(broken, "items/rat/state/sex", "none");
    EXPECT_EQ(shop.cycle.restore(SaveSnapshot(broken)), "存档动物性别无效。");
    EXPECT_EQ(told, "");
    EXPECT_TRUE(shop.cycle.snapshot() == before);
    EXPECT_EQ(shop.cycle.restore(SaveSnapshot(later)), "");
    // Each is told once. The listeners were added in the opposite order, so this order comes from
    // restore and not from the listening.
    EXPECT_EQ(told, "state trading cycle ");
}

}  // namespace
