/*
 * Carries the shop through three steps, licence, purchase and expansion, which sit in one table
 * with their price, their condition and their effect. preview turns a step into a quote; apply
 * makes that quote afresh, goes on only if it equals the confirmed one, and then takes the money,
 * notes the day and runs the effect. Progress lives in the shop inventory's `business_goal`
 * record, where a day above 0 means done, and both the later steps and current_stage read it
 * there. validation_error holds a record to the same order of steps.
 */
#include "rules/business/business_goal.h"

#include <algorithm>

#include "base/text.h"
#include "rules/business/small_orders.h"
#include "rules/business/weekly_business.h"
#include "rules/day/day_cycle.h"
#include "rules/items/game_state.h"
#include "rules/trade/trading.h"

namespace BusinessGoal {

namespace {

constexpr std::string_view PRODUCTION[] = {"stove", "soil", "coop", "cage", "purifier", "brewery"};
constexpr Int MORE_ROWS = 8, LEAST_ROWS = 20;

bool has(const GameState& state, const KeyView& step) { return data(state)[step].whole() > 0; }

// All four conditions must hold at once. The refusal spells out day 30, reputation 100 and 3
// bookings as fixed text, so it must change together with the constants.
std::string license_error(const DayCycle& cycle) {
    const GameState& state = cycle.state;
    if (has(state, "license_day")) return "已经取得营地供货资格。";
    const bool earned = state.day >= LICENSE_DAY &&
                        cycle.trading.relationships.reputation >= LICENSE_REPUTATION &&
                        state.inventories["shop"]["small_orders"]["completed"].whole() >= LICENSE_BOOKINGS &&
                        production(state) > 0;
    return earned ? "" : "需要第30天、信誉100、完成3笔采购约定，并部署一种生产设备。";
}

// Unpaid rent is mentioned only when everything else is met. The price isn't looked at here:
// preview compares it with the cash for all steps alike.
std::string purchase_error(const DayCycle& cycle) {
    const GameState& state = cycle.state;
    if (has(state, "owned_day")) return "店铺已经属于你了。";
    if (!has(state, "license_day") || state.day < OWNER_DAY ||
        cycle.trading.relationships.reputation < OWNER_REPUTATION)
        return "需要营地供货资格、第42天和信誉150。";
    return cycle.weekly().total() > 0 ? "先结清现有租金，再签购买合同。" : "";
}

std::string expansion_error(const DayCycle& cycle) {
    const GameState& state = cycle.state;
    if (has(state, "expanded_day")) return "后院已经扩建。";
    const bool ready = has(state, "owned_day") && production(state) >= 2;
    return ready ? "" : "买下店铺并部署两种生产设备后可以扩建。";
}

void win_license(DayCycle& cycle) { SmallOrders::raise_limit(cycle.state); }

// A page of the lease that was opened before can't be confirmed any more.
void take_over_lease(DayCycle& cycle) { cycle.weekly().record.edit("revision") += 1; }

// Only the depth grows, by 8 rows but to at least 20: a floor of 10 rows gets 20 and not 18, one
// of 14 gets 22. The width stays.
void open_backyard(DayCycle& cycle) {
    const Edit floor = cycle.state.inventories.edit("shop");
    const Cell size = floor["size"].cell();
    floor["size"] = Cell(size.x, std::max(size.y + MORE_ROWS, LEAST_ROWS));
}

// `error` gives "" when the step can be taken, leaving the cash aside. `take` runs after the price
// is paid and the day is noted.
struct Step {
    std::string_view action;
    KeyView day;  // under which it is noted
    Int price;
    std::string (*error)(const DayCycle&);
    void (*take)(DayCycle&);
};
constexpr Step STEPS[] = {{"license", "license_day", 0, license_error, win_license},
                          {"buy_shop", "owned_day", BUY_PRICE, purchase_error, take_over_lease},
                          {"expand", "expanded_day", EXPAND_PRICE, expansion_error, open_backyard}};

const Step* find_step(const std::string& action) {
    const auto* found = std::ranges::find(STEPS, action, &Step::action);
    return found == std::end(STEPS) ? nullptr : found;
}

}  // namespace

const Value& data(const GameState& state) { return state.inventories["shop"]["business_goal"]; }

// A record that is already there is left alone, so calling this again doesn't wipe any progress.
// Without a shop inventory nothing happens.
void ensure(GameState& state) {
    if (!state.inventories.has("shop") || data(state).is_dict()) return;
    state.inventories.edit("shop")["business_goal"] =
        Dict{{"version", 1}, {"license_day", 0}, {"owned_day", 0}, {"expanded_day", 0}};
}

// Counts kinds, not pieces: two stoves and a coop make 2, so a second stove doesn't help towards
// the expansion.
Int production(const GameState& state) {
    const std::vector<Value> floor = state.contents("shop");
    return std::ranges::count_if(PRODUCTION, [&](std::string_view kind) {
        return std::ranges::any_of(floor, [&](const Value& item) { return item["kind"] == kind; });
    });
}

// Asked from the last stage down, since an owned shop has its licence day noted as well. Stages 2
// and 3 rest on noted days, but stage 1 is worked out each time and falls back to 0 when the last
// producing facility leaves the floor. The expansion doesn't add a stage.
Int current_stage(const DayCycle& cycle) {
    if (has(cycle.state, "owned_day")) return 3;
    if (has(cycle.state, "license_day")) return 2;
    const bool stands_firm = cycle.weekly().record["paid_bills"].whole() >= 2 && production(cycle.state) > 0;
    return stands_firm ? 1 : 0;
}

Dict preview(const DayCycle& cycle, const std::string& action) {
    const GameState& state = cycle.state;
    const Step* step = find_step(action);
    const Int price = step ? step->price : 0;
    std::string error = step ? step->error(cycle) : "找不到这个经营目标。";
    // Missing cash is named only when nothing else stands in the way: with 18500 for the shop at
    // 20000, the text says that 1500 are lacking.
    if (error.empty() && state.cash < price) error = format_text("现金不足，还差%d。", price - state.cash);
    return {{"action", action}, {"day", state.day}, {"cash", state.cash},
            {"price", price},   {"error", error},   {"record", data(state)}};
}

std::string apply(DayCycle& cycle, const Value& expected) {
    const std::string& action = expected["action"];
    const Dict quote = preview(cycle, action);
    // The quote holds the day, the cash and the whole record, so a change in any of them since the
    // player looked sends him back to confirm again.
    if (quote != expected) return "经营目标或资金已变化，请重新确认。";
    if (!quote["error"].text().empty()) return quote["error"];
    // An unknown action has been returned as an error above, so find_step can't give null here.
    const Step& step = *find_step(action);
    cycle.state.cash -= step.price;
    cycle.state.inventories.edit("shop")["business_goal"][step.day] = cycle.state.day;
    step.take(cycle);
    return "";
}

std::string validation_error(const Value& record, Int day) {
    if (record["version"] != 1) return "经营目标版本无效。";
    const Value &licensed = record["license_day"], &owned = record["owned_day"],
                &expanded = record["expanded_day"];
    if (!licensed.is_whole(0, day) || !owned.is_whole(0, day) || !expanded.is_whole(0, day))
        return "经营目标日期无效。";
    // Each step comes after the one before it, and not before its own first day.
    const auto follows = [](const Value& step, const Value& before, Int first_day) {
        // A step that isn't done passes. One that is needs its predecessor, and a day no earlier
        // than both that and its own first day: with the licence on day 35 the purchase counts
        // from 42, with the licence on day 50 from 50.
        const bool is_due = before.whole() > 0 && step.whole() >= std::max(before.whole(), first_day);
        return step == 0 || is_due;
    };
    // The expansion has no first day of its own, so it may fall on the day of the purchase.
    const bool sound = (licensed == 0 || licensed.whole() >= LICENSE_DAY) &&
                       follows(owned, licensed, OWNER_DAY) && follows(expanded, owned, 0);
    return sound ? "" : "经营目标进度无效。";
}

}  // namespace BusinessGoal
