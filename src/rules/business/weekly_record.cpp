// How the lease is saved: what WeeklyBusiness starts from, and what it accepts from a save.
#include <algorithm>

#include "rules/business/weekly_business.h"
#include "rules/day/checks.h"

using SnapshotChecks::are_counts, SnapshotChecks::whole;

namespace {

constexpr Int VERSION = 3;
constexpr Int FIRST_RENT = 100;  // of every bill in version 1, which didn't write it down

bool is_bill_amount(const Value& value) {
    constexpr Int AMOUNTS[] = {FIRST_RENT, 200, 500, 600, 650, 750, 850, 950, 1100, 1200};
    return value.is_whole() && std::ranges::find(AMOUNTS, value.whole()) != std::end(AMOUNTS);
}

std::string lease_error(const Value& record, Int day) {
    if (record["version"].whole() >= 2 && !whole<0>(record["paid_bills"])) return "交租统计无效。";
    const Value &next_due = record["next_due"], &seen_day = record["seen_day"], &bills = record["bills"];
    if (!are_counts(record, {"next_due", "revision", "seen_day"})) return "租约数值无效。";
    const Int days_left = difference(next_due.whole(), day);
    if (days_left < 1 || days_left > WeeklyBusiness::WEEK || seen_day.whole() > day) return "租约日期无效。";
    const Value& visitor = record["seen_kind"];
    const bool known = visitor == "" || visitor == "merchant" || visitor == "landlord";
    if (!known || !record["last_line"].is_text()) return "来访记录无效。";
    return bills.is_list() && bills.size() <= day ? "" : "租金账单无效。";
}

std::string ending_error(const Value& record, Int day) {
    if (!are_counts(record, {"deadline", "ended_day", "ended_debt"})) return "租约宽限或结局记录无效。";
    const Int deadline = record["deadline"].whole(), ended_day = record["ended_day"].whole();
    const bool ended = ended_day > 0;
    if (difference(deadline, day) > WeeklyBusiness::WEEK || (ended && ended_day != day))
        return "租约期限无效。";
    if (ended != (record["ended_debt"].whole() > 0)) return "租约结局记录不完整。";
    if (ended && (deadline == 0 || day < deadline)) return "租约尚未到终止期限。";
    return record["bills"].empty() && (deadline > 0 || ended) ? "无欠租却记录催缴结局。" : "";
}

// `after` is the due day of the bill before.
std::string bill_error(const Value& bill, const Value& record, Int after, Int day) {
    if (!bill.is_dict()) return "租金账单无效。";
    const Value &due = bill["due"], &fee = bill["fee"], &paid = bill["paid"];
    if (!due.is_whole() || !fee.is_whole() || !paid.is_whole()) return "租金账单数值无效。";
    if (!bill["deferred"].is_flag()) return "租金延期记录无效。";
    if (!due.is_whole(after + 1, day) ||
        (record["next_due"].whole() - due.whole()) % WeeklyBusiness::WEEK != 0)
        return "租金账期无效。";
    const bool amount_is_written = record["version"].whole() >= 2;
    const Value &amount = bill["amount"], &security = bill["security"];
    if (amount_is_written && (!is_bill_amount(amount) || (security != 0 && security != 100)))
        return "租金本金无效。";
    const Int rent = amount_is_written ? amount.whole() : FIRST_RENT;
    const Int owed_fee = bill["deferred"].flag() ? WeeklyBusiness::deferral_fee(rent) : 0;
    return fee == owed_fee && paid.is_whole(0, rent + owed_fee - 1) ? "" : "租金欠款无效。";
}

}  // namespace

Dict WeeklyBusiness::fresh(Int first_due) {
    return {{"version", VERSION},    {"deadline", 0},   {"ended_day", 0}, {"ended_debt", 0},
            {"next_due", first_due}, {"bills", List()}, {"revision", 0},  {"seen_day", 0},
            {"seen_kind", ""},       {"last_line", ""}, {"paid_bills", 0}};
}

Int WeeklyBusiness::bill_amount(const Value& bill) { return bill.get("amount", FIRST_RENT); }

Dict WeeklyBusiness::migrate(const Value& value, Int day) {
    Dict record = value;
    const Int version = record["version"].whole();
    if (version < 2) {
        for (Int i = 0; i < record["bills"].size(); ++i) {
            Edit bill = record.edit("bills")[i];
            bill["amount"] = FIRST_RENT;
            bill["security"] = 0;
        }
        record.set("paid_bills", 0);
    }
    if (version < VERSION) {
        record.set("version", VERSION);
        record.set("deadline", record["bills"].empty() ? 0 : sum(day, WEEK));
        record.set("ended_day", 0);
        record.set("ended_debt", 0);
    }
    return record;
}

std::string WeeklyBusiness::validation_error(const Value& value, Int day) {
    if (!value.is_dict()) return "租约记录无效。";
    if (!value["version"].is_whole(1, VERSION)) return "租约版本无效。";
    if (std::string error = lease_error(value, day); !error.empty()) return error;
    const bool knows_endings = value["version"] == VERSION;
    if (std::string error = knows_endings ? ending_error(value, day) : ""; !error.empty()) return error;
    Int due = 0, debt = 0;
    for (const Value& bill : value["bills"].list()) {
        if (std::string error = bill_error(bill, value, due, day); !error.empty()) return error;
        due = bill["due"].whole();
        debt += open_amount(bill);
    }
    const bool ended = knows_endings && value["ended_day"].whole() > 0;
    return ended && value["ended_debt"] != debt ? "终止租约欠款与账单不符。" : "";
}
