#include "rules/business/weekly_business.h"

#include <algorithm>

#include "base/text.h"
#include "rules/business/business_goal.h"
#include "rules/items/game_state.h"

namespace {

constexpr Int MAINTENANCE = 200;  // all that the owner of the shop still pays
constexpr Int SECURITY = 100;     // for guards, during a riot

struct Rent {
    Int last_day, amount;
};
constexpr Rent RENTS[] = {{14, 500}, {28, 650}, {42, 850}, {INT64_MAX, 1100}};

bool is_overdue(const Value& bill, Int day) {
    return difference(day, bill["due"].whole()) >= WeeklyBusiness::WEEK;
}

}  // namespace

WeeklyBusiness::WeeklyBusiness(GameState& shop) : state(shop), record(fresh(WEEK)) {}

Int WeeklyBusiness::base_rent(Int due) {
    return std::ranges::find_if(RENTS, [due](const Rent& rent) { return due <= rent.last_day; })->amount;
}

Int WeeklyBusiness::deferral_fee(Int amount) { return rounded(static_cast<double>(amount) / 10); }

Int WeeklyBusiness::open_amount(const Value& bill) {
    return bill_amount(bill) + bill["fee"].whole() - bill["paid"].whole();
}

bool WeeklyBusiness::owned() const { return BusinessGoal::data(state)["owned_day"].whole() > 0; }

Int WeeklyBusiness::total() const {
    Int open = 0;
    for (const Value& bill : record["bills"].list()) open += open_amount(bill);
    return open;
}

bool WeeklyBusiness::bill_comes() const { return record["next_due"] == state.day + 1; }

Int WeeklyBusiness::owed_by_tomorrow() const { return total() + (bill_comes() ? next_amount() : 0); }

Int WeeklyBusiness::deadline() const { return owned() || total() == 0 ? 0 : record["deadline"].whole(); }

bool WeeklyBusiness::failure_due() const { return !ended() && deadline() > 0 && state.day >= deadline(); }

Int WeeklyBusiness::missing_tonight() const {
    return failure_due() ? std::max<Int>(total() - state.cash, 0) : 0;
}

std::string WeeklyBusiness::warning() const {
    if (deadline() == 0) return "";
    return format_text("第%d天结束前须结清全部租金；未结清将终止租约。", deadline());
}

bool WeeklyBusiness::overdue() const {
    return std::ranges::any_of(record["bills"].list(),
                               [&](const Value& bill) { return is_overdue(bill, state.day); });
}

bool WeeklyBusiness::can_defer() const {
    const Value& bills = record["bills"];
    if (ended() || deadline() > 0 || bills.size() != 1) return false;
    const Value& bill = bills[0];
    return !bill["deferred"].flag() && bill["paid"] == 0 && !is_overdue(bill, state.day);
}

bool WeeklyBusiness::wants_answer() const { return can_defer() && landlord_available(); }

Int WeeklyBusiness::security(Int due) const {
    if (owned()) return 0;
    const auto& events = state.inventories["shop"]["world_events"]["events"].list();
    bool riot = std::ranges::any_of(events, [due](const Value& event) {
        return event["kind"] == "zombies" && event["start"].whole() <= due && due <= event["end"].whole();
    });
    return riot ? SECURITY : 0;
}

Int WeeklyBusiness::next_amount(Int due) const {
    return (owned() ? MAINTENANCE : base_rent(due)) + security(due);
}

std::string WeeklyBusiness::reminder() const {
    if (ended()) return "租约已终止";
    const Int next_due = record["next_due"].whole(), last_day = deadline();
    if (last_day > 0 && state.day >= last_day) return format_text("今日须结清租金 · %d", total());
    if (last_day > 0) {
        const Int until_then = total() + (next_due <= last_day ? next_amount() : 0);
        return format_text("%d天后须结清租金 · %d", last_day - state.day, until_then);
    }
    if (landlord_available()) return format_text("今天%s · %d", owned() ? "维护" : "交租", total());
    return format_text("%d天后%s · %d", std::max<Int>(0, next_due - state.day), owned() ? "维护" : "交租",
                       next_amount() + total());
}

bool WeeklyBusiness::landlord_available() const {
    return std::ranges::any_of(record["bills"].list(), [&](const Value& bill) {
        return !bill["deferred"].flag() || is_overdue(bill, state.day);
    });
}

bool WeeklyBusiness::merchant_available() const { return bill_comes() || overdue() || failure_due(); }

std::string WeeklyBusiness::visit_kind() const {
    if (landlord_available()) return "landlord";
    return merchant_available() ? "merchant" : "";
}

void WeeklyBusiness::advance() {
    for (Int due = record["next_due"].whole(); due <= state.day; due += WEEK) {
        record.edit("bills").push(Dict{{"due", due},
                                       {"amount", next_amount(due)},
                                       {"security", security(due)},
                                       {"fee", 0},
                                       {"paid", 0},
                                       {"deferred", false}});
        record.set("next_due", due + WEEK);
        record.edit("revision") += 1;
    }
}

void WeeklyBusiness::end_lease() {
    if (!failure_due()) return;
    record.set("ended_day", state.day);
    record.set("ended_debt", total());
    record.set("last_line", "宽限期已结束，未能结清租金。陆掌柜终止了租约。");
    record.edit("revision") += 1;
}

std::string WeeklyBusiness::apply(const std::string& action, const Value& args) {
    if (ended()) return LEASE_OVER;
    if (args.get("revision", -1) != record["revision"].whole()) return "账目或库存已更新，请重新确认。";
    std::string refusal = "找不到这个操作。";
    if (action == "seen") refusal = _note_visit(args["kind"]);
    if (action == "defer") refusal = _defer();
    if (action == "pay") refusal = _pay(args["amount"].whole());
    if (action == "sell_batch") refusal = _sell_batch(args);
    if (action == "sell")
        refusal = _sell(args["uid"].whole(), args["quantity"].whole(), args.get("quote", -1));
    if (refusal.empty()) record.edit("revision") += 1;
    return refusal;
}

std::string WeeklyBusiness::_note_visit(const std::string& kind) {
    if (kind.empty() || kind != visit_kind()) return "来访状态已变化。";
    record.set("seen_day", state.day);
    record.set("seen_kind", kind);
    return "";
}

std::string WeeklyBusiness::_defer() {
    if (!can_defer()) return "这笔租金不能再次延期。";
    Edit bill = record.edit("bills")[0];
    bill["deferred"] = true;
    bill["fee"] = deferral_fee(bill_amount(bill));
    record.set("deadline", owned() ? 0 : bill["due"].whole() + WEEK);
    record.set("last_line",
               owned() ? "维护费延期一周，记一次10%利息，不重复加息。"
                       : "这次容你一星期。下次连这期一起结清，不能再拖了。到期未结清，我就收回铺子。");
    return "";
}

std::string WeeklyBusiness::_pay(Int amount) {
    if (amount <= 0 || amount > total() || amount > state.cash) return "付款金额或余额已变化。";
    if (amount < total() && !overdue()) return "本期请一次结清，或选择延期一周。";
    state.cash -= amount;
    List still_open;
    Int settled = 0;
    for (Value bill : record["bills"].list()) {
        const Int part = std::min(amount, open_amount(bill));
        amount -= part;
        bill.edit("paid") += part;
        if (open_amount(bill) > 0)
            still_open.push(bill);
        else
            ++settled;
    }
    record.set("bills", still_open);
    record.edit("paid_bills") += settled;
    if (still_open.empty()) record.set("deadline", 0);
    record.set("last_line", still_open.empty() ? "（低头数了数）嗯，齐了。你忙吧。"
                                               : "这些我先记下，剩下的你再想想办法。");
    return "";
}
