/*
 * Plays through the weekly rent: bills that fall due, are paid or put off, and end the lease when
 * they stay unpaid, and the upkeep that replaces rent once the shop is bought. wake_on moves to a
 * day and brings the record up to it, then act and pay try something and give back a refusal or an
 * empty text. All of this works on one record, whose revision must match the one an action was
 * prepared with. The last test drives the same steps at random and checks the record after each
 * round.
 */
#include "rules/business/weekly_business.h"

#include "base/chance.h"
#include "business/weekly_shop.h"

using WeeklyBusinessTest = WeeklyShop;

TEST_F(WeeklyBusinessTest, a_bill_is_put_off_once_and_then_everything_is_due) {
    state.cash = 400;
    struct Morning {
        Int day;
        const char *visitor, *reminder, *warning;
    };
    // Waking changes the record, so the mornings have to be given in the order of the days.
    auto expect = [&](const Morning& morning) {
        SCOPED_TRACE(morning.day);
        wake_on(morning.day);
        EXPECT_EQ(weekly.visit_kind(), morning.visitor);
        EXPECT_EQ(weekly.reminder(), morning.reminder);
        EXPECT_EQ(weekly.warning(), morning.warning);
    };
    expect({1, "", "6天后交租 · 500", ""});
    expect({6, "merchant", "1天后交租 · 500", ""});
    expect({7, "landlord", "今天交租 · 500", ""});
    // A bill that hasn't been put off must be paid whole, so 400 is refused. The full 500 is
    // refused too, because the cash is only 400.
    EXPECT_EQ(pay(400), "本期请一次结清，或选择延期一周。");
    EXPECT_EQ(pay(500), "付款金额或余额已变化。");
    EXPECT_EQ(act("defer"), "");
    EXPECT_EQ(last_line(), "这次容你一星期。下次连这期一起结清，不能再拖了。到期未结清，我就收回铺子。");
    EXPECT_EQ(act("defer"), "这笔租金不能再次延期。");

    const char* const WARNING = "第14天结束前须结清全部租金；未结清将终止租约。";
    // Putting off adds a tenth: 500 + 50, and with the 500 of the next week that makes 1050.
    expect({8, "", "6天后须结清租金 · 1050", WARNING});
    expect({13, "merchant", "1天后须结清租金 · 1050", WARNING});
    EXPECT_FALSE(weekly.failure_due());
    expect({14, "landlord", "今日须结清租金 · 1050", WARNING});
    EXPECT_TRUE(weekly.merchant_available());
    EXPECT_TRUE(weekly.failure_due());
    EXPECT_EQ(act("defer"), "这笔租金不能再次延期。");
    // Once the rent has been put off, part payments are taken: 1050 - 300 leaves 750.
    EXPECT_EQ(pay(300), "");
    EXPECT_EQ(last_line(), "这些我先记下，剩下的你再想想办法。");
    EXPECT_EQ(weekly.total(), 750);

    state.cash = 750;
    EXPECT_EQ(pay(750), "");
    EXPECT_EQ(last_line(), "（低头数了数）嗯，齐了。你忙吧。");
    EXPECT_EQ(weekly.record["paid_bills"], 2);
    EXPECT_EQ(state.cash, 0);
    expect({14, "", "7天后交租 · 650", ""});
    expect({21, "landlord", "今天交租 · 650", ""});
    // Paying everything clears the way to put off a later bill again.
    EXPECT_EQ(act("defer"), "");
}

TEST_F(WeeklyBusinessTest, the_lease_ends_with_the_last_day_and_nothing_works_any_more) {
    wake_on(7);
    ASSERT_EQ(act("defer"), "");
    // Before the final day this does nothing, so calling it too early can't cost anyone the shop.
    weekly.end_lease();
    EXPECT_FALSE(weekly.ended());
    wake_on(14);
    weekly.end_lease();
    EXPECT_TRUE(weekly.ended());
    EXPECT_EQ(weekly.record["ended_day"], 14);
    EXPECT_EQ(weekly.record["ended_debt"], 1050);
    EXPECT_EQ(last_line(), "宽限期已结束，未能结清租金。陆掌柜终止了租约。");
    EXPECT_EQ(weekly.reminder(), "租约已终止");
    EXPECT_EQ(record_error(), "");
    // There is plenty of money now, so the refusals come from the ended lease. Even the unknown
    // action gets this answer, as the lease is checked first.
    state.cash = 5000;
    for (const char* action : {"seen", "defer", "pay", "sell_batch", "sell", "dance"})
        EXPECT_EQ(act(action), "租约已终止，本局经营已结束。") << action;
    EXPECT_EQ(weekly.sale_batch_preview({})["error"], "租约已终止，本局经营已结束。");
}

TEST_F(WeeklyBusinessTest, the_rent_rises_and_a_riot_costs_extra) {
    const Dict riot{{"kind", "zombies"}, {"start", 20}, {"end", 22}},
        flood{{"kind", "water"}, {"start", 27}, {"end", 29}};
    state.inventories.edit("shop")["world_events"] = Dict{{"events", List{riot, flood}}};
    // The riot adds 100 to the 650 of day 21, while the flood leaves day 28 alone. The fee is a
    // tenth of the bill, and from day 49 on the rent no longer rises.
    struct {
        Int due, amount, fee, owned_amount;
    } const CASES[] = {{7, 500, 50, 200},  {14, 500, 50, 200}, {21, 750, 75, 200},   {28, 650, 65, 200},
                       {35, 850, 85, 200}, {42, 850, 85, 200}, {49, 1100, 110, 200}, {700, 1100, 110, 200}};
    for (const auto& c : CASES) {
        SCOPED_TRACE(c.due);
        // A new record for each row, so that no earlier debt adds to the total.
        weekly.record = WeeklyBusiness::fresh(c.due);
        wake_on(c.due);
        EXPECT_EQ(weekly.total(), c.amount);
        ASSERT_EQ(act("defer"), "");
        EXPECT_EQ(weekly.total(), c.amount + c.fee);
        EXPECT_EQ(weekly.deadline(), c.due + 7);
        EXPECT_EQ(record_error(), "");
    }
    buy_shop();
    // Upkeep stays at 200 even for day 21, when the riot made the rent dearer.
    EXPECT_EQ(weekly.next_amount(21), 200);
}

TEST_F(WeeklyBusinessTest, who_owns_the_shop_never_loses_it) {
    wake_on(45);
    state.cash = 10000;
    ASSERT_EQ(pay(weekly.total()), "");
    buy_shop();
    EXPECT_EQ(weekly.reminder(), "4天后维护 · 200");
    wake_on(49);
    EXPECT_EQ(weekly.reminder(), "今天维护 · 200");
    EXPECT_EQ(act("defer"), "");
    EXPECT_EQ(last_line(), "维护费延期一周，记一次10%利息，不重复加息。");
    wake_on(84);
    // The bill of day 49 grew to 220, and those of days 56, 63, 70, 77 and 84 add 200 each. A
    // deadline of 0 means there is none.
    EXPECT_EQ(weekly.total(), 220 + 5 * 200);
    EXPECT_EQ(weekly.deadline(), 0);
    EXPECT_FALSE(weekly.failure_due());
    EXPECT_EQ(pay(300), "");  // the oldest first
    // 220 of the 300 settle the oldest bill, which leaves the list, and the other 80 go to the
    // next one.
    EXPECT_EQ(weekly.record["bills"][0]["due"], 56);
    EXPECT_EQ(weekly.record["bills"][0]["paid"], 80);
}

TEST_F(WeeklyBusinessTest, what_was_shown_before_a_change_is_refused) {
    const char* const CHANGED = "账目或库存已更新，请重新确认。";
    state.cash = 1000;
    // Taken before day 7 brings its bill, which raises the revision and makes this one outdated.
    const Value before = weekly.record["revision"];
    wake_on(7);
    const Dict payment{{"amount", 500}, {"revision", before}};
    EXPECT_EQ(weekly.apply("pay", payment), CHANGED);
    // The revision is checked before the name of the action, so even an unknown one gets this
    // answer.
    EXPECT_EQ(weekly.apply("dance", payment), CHANGED);
    EXPECT_EQ(weekly.apply("pay", Dict{{"amount", 500}}), CHANGED);
    EXPECT_EQ(act("dance"), "找不到这个操作。");
    EXPECT_EQ(act("seen", Dict{{"kind", "merchant"}}), "来访状态已变化。");
    EXPECT_EQ(act("seen", Dict{{"kind", "landlord"}}), "");
    EXPECT_EQ(weekly.record["seen_day"], 7);
    EXPECT_EQ(weekly.record["seen_kind"], "landlord");
    ASSERT_EQ(pay(500), "");
    EXPECT_EQ(act("seen"), "来访状态已变化。");  // nobody comes
}

// Thousands of days of paying, putting off and losing the shop: every record can be saved and read again.
TEST_F(WeeklyBusinessTest, a_lease_of_any_history_passes_its_own_check) {
    // A fixed seed makes every run take the same course, so a failure can be repeated.
    Random chance(7);
    Int endings = 0, part_payments = 0;
    for (Int day = 1; day < 5000; ++day) {
        wake_on(day);
        ASSERT_EQ(record_error(), "") << day;
        state.cash = chance.whole(0, 3000);
        if (chance.index(3) == 0) act("defer");
        // Counts a payment that was accepted but left something owing.
        if (chance.index(3) == 0) part_payments += pay(chance.whole(1, 1500)).empty() && weekly.total() > 0;
        if (weekly.failure_due() && !pay(weekly.total()).empty()) {
            weekly.end_lease();
            ASSERT_TRUE(weekly.ended());
            ++endings;
        }
        ASSERT_EQ(record_error(), "") << day;
        if (weekly.ended()) weekly.record = WeeklyBusiness::fresh(day + 7);
    }
    // Makes sure the random course really went through lost leases and part payments, or the
    // checks above would prove little.
    EXPECT_GT(endings, 10);
    EXPECT_GT(part_payments, 10);
}
