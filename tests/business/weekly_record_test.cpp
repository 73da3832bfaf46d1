/*
 * Holds the lease record to its rules: a damaged field has to be refused with the sentence that
 * belongs to it, an ended lease has to agree with its bills, and a version 1 record has to come
 * through migration valid. The fixture is WeeklyShop under another name, so records come about by
 * letting days pass through the lease's own calls. A copy is then damaged and handed straight to
 * the validator, together with the day it is judged by.
 */
#include "business/weekly_shop.h"

using WeeklyRecordTest = WeeklyShop;

TEST_F(WeeklyRecordTest, each_damaged_field_has_its_sentence) {
    // Deferring on day 7 and waking on day 14 leaves two bills that differ: bill 0 is deferred and
    // carries a fee, bill 1 does neither. The table needs both, since a fee of 0 is wrong for the
    // first and 50 for the second.
    wake_on(7);
    ASSERT_EQ(act("defer"), "");
    wake_on(14);
    const Dict sound = weekly.record;
    ASSERT_EQ(record_error(), "");

    constexpr Int LEASE = -1;
    struct {
        Int bill;
        const char* key;
        std::vector<Value> values;
        const char* sentence;
    } const CASES[] = {
        {LEASE, "version", {0, 4, 3.0, Value()}, "租约版本无效。"},
        {LEASE, "paid_bills", {-1, "2", Value()}, "交租统计无效。"},
        {LEASE, "next_due", {-1, 21.0}, "租约数值无效。"},
        {LEASE, "revision", {-1, Value()}, "租约数值无效。"},
        {LEASE, "next_due", {14, 22, INT64_MAX}, "租约日期无效。"},
        {LEASE, "seen_day", {15}, "租约日期无效。"},
        {LEASE, "seen_kind", {"thief", 1, Value()}, "来访记录无效。"},
        {LEASE, "last_line", {1}, "来访记录无效。"},
        {LEASE, "bills", {1, List(std::vector<Value>(15, Dict()))}, "租金账单无效。"},
        {LEASE, "deadline", {-1, Value()}, "租约宽限或结局记录无效。"},
        {LEASE, "deadline", {22, INT64_MAX}, "租约期限无效。"},
        {LEASE, "ended_day", {13, 15}, "租约期限无效。"},
        {LEASE, "ended_day", {14}, "租约结局记录不完整。"},
        {LEASE, "ended_debt", {1050}, "租约结局记录不完整。"},
        {LEASE, "bills", {List()}, "无欠租却记录催缴结局。"},
        {LEASE, "bills", {List{1}}, "租金账单无效。"},
        {0, "due", {7.0}, "租金账单数值无效。"},
        {0, "deferred", {1}, "租金延期记录无效。"},
        {0, "due", {0, -7, 8, 14, INT64_MIN}, "租金账期无效。"},
        {1, "due", {7, 21}, "租金账期无效。"},
        {0, "amount", {501, 500.0, Value()}, "租金本金无效。"},
        {0, "security", {50, Value()}, "租金本金无效。"},
        {0, "fee", {0, 51}, "租金欠款无效。"},
        {1, "fee", {50}, "租金欠款无效。"},
        {0, "paid", {-1, 550, INT64_MAX}, "租金欠款无效。"},
    };
    for (const auto& [bill, key, values, sentence] : CASES) {
        for (const Value& value : values) {
            // A new copy for each value, so one damage can't hide behind another.
            Dict damaged = sound;
            if (bill == LEASE)
                damaged.set(std::string(key), value);
            else
                damaged.edit("bills")[bill].set(std::string(key), value);
            EXPECT_EQ(WeeklyBusiness::validation_error(damaged, 14), sentence) << bill << " " << key;
        }
    }
    EXPECT_EQ(WeeklyBusiness::validation_error(List(), 14), "租约记录无效。");
}

TEST_F(WeeklyRecordTest, an_ended_lease_is_checked_as_a_whole) {
    wake_on(7);
    ASSERT_EQ(act("defer"), "");
    wake_on(14);
    weekly.end_lease();
    Dict ended = weekly.record;
    // One short of 1050, which is two bills of 500 and the fee of 50.
    ended.set("ended_debt", 1049);
    EXPECT_EQ(WeeklyBusiness::validation_error(ended, 14), "终止租约欠款与账单不符。");
    for (Int deadline : {0, 15}) {
        ended.set("deadline", deadline);
        EXPECT_EQ(WeeklyBusiness::validation_error(ended, 14), "租约尚未到终止期限。");
    }
}

TEST_F(WeeklyRecordTest, old_debts_keep_their_amount_and_get_a_week) {
    const Dict first{{"due", 21}, {"fee", 10}, {"paid", 0}, {"deferred", true}},
        second{{"due", 28}, {"fee", 0}, {"paid", 30}, {"deferred", false}};
    const Dict old{{"version", 1},
                   {"next_due", 35},
                   {"revision", 4},
                   {"seen_day", 28},
                   {"seen_kind", "landlord"},
                   {"last_line", ""},
                   {"bills", List{first, second}}};
    state.day = 30;
    ASSERT_EQ(WeeklyBusiness::validation_error(old, 30), "");
    weekly.record = WeeklyBusiness::migrate(old, 30);
    EXPECT_EQ(record_error(), "");
    // An old bill has no amount of its own and counts as 100: 100 + 10 fee for the first, 100 - 30
    // paid for the second.
    EXPECT_EQ(weekly.total(), 110 + 70);
    EXPECT_EQ(weekly.warning(), "第37天结束前须结清全部租金；未结清将终止租约。");
    // Migrating again three days later mustn't move the deadline from day 37 to 40.
    EXPECT_EQ(WeeklyBusiness::migrate(weekly.record, 33), weekly.record);

    Dict clear = old;
    clear.set("bills", List());
    EXPECT_EQ(WeeklyBusiness::migrate(clear, 30)["deadline"], 0);
}
