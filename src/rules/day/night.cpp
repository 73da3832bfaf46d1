// Resting: what happens in the shop between two days. All of it on a copy, so that a night that fails changes
// nothing.
#include "base/text.h"
#include "rules/business/long_term_goal.h"
#include "rules/business/phone_orders.h"
#include "rules/business/small_orders.h"
#include "rules/business/weekly_business.h"
#include "rules/business/world_events.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/survival.h"
#include "rules/facilities/brewing.h"
#include "rules/facilities/cooking.h"
#include "rules/facilities/purification.h"
#include "rules/facilities/water_pit.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/industry/factory_parcels.h"
#include "rules/industry/industrial_park.h"
#include "rules/industry/remote_factory.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/husbandry.h"
#include "rules/livestock/night_supply.h"
#include "rules/menu/opening_profiles.h"
#include "rules/menu/opening_supplies.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/trading.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/merchant_stock.h"

namespace {

struct Plan {
    std::string error;
    Lines logs;
    SaveSnapshot completed;
};

void report(DayCycle& cycle, const Lines& lines) {
    for (const std::string& line : lines) cycle.morning_report.push(line);
}

// What happened in twenty cages is one line.
void join_repeated(List& report) {
    List joined;
    for (Int at = 0, next = 0; at < report.size(); at = next) {
        while (next < report.size() && report[next] == report[at]) ++next;
        const std::string& line = report[at];
        joined.push(next - at > 1 ? format_text("%s ×%d", line, next - at) : line);
    }
    report = joined;
}

// The report has an order of its own. He reads the first lines as soon as he wakes: what he has lost, and
// where his money went.
struct Told {
    Lines losses, accounts;  // these end the report
    Int factories = 0;       // what they have cost
};

// What is settled in each place, in the order in which it happens.
std::string settle(DayCycle& cycle, Told& told) {
    const Int day = cycle.state.day;
    const Settlement rest = cycle.survival().settle_day(day);
    if (!rest.error.empty()) return rest.error;
    const Lines supply = NightSupply::allocate(cycle.state);
    const Settlement animals = cycle.husbandry.settle_day(day);
    if (!animals.error.empty()) return animals.error;
    const Settlement fields = cycle.farming.settle_day(day);
    if (!fields.error.empty()) return fields.error;
    const Settlement kitchen = cycle.cooking().settle_day(day);
    if (!kitchen.error.empty()) return kitchen.error;
    const Settlement water = cycle.purification().settle_day(day);
    if (!water.error.empty()) return water.error;

    const Int cash = cycle.state.cash;
    told.accounts = IndustrialPark::settle(cycle.state, day);
    told.factories = cash - cycle.state.cash;
    for (const Lines& lines : {animals.accounts, rest.accounts})
        told.accounts.insert(told.accounts.end(), lines.begin(), lines.end());
    told.losses.insert(told.losses.begin(), animals.losses.begin(), animals.losses.end());
    cycle.morning_report = List();
    for (const Lines& lines : {rest.logs, supply, animals.logs, fields.logs, water.logs, kitchen.logs})
        report(cycle, lines);
    FishingInventory::discard_unclaimed(cycle.state);
    return "";
}

void move_old_factory_stock(DayCycle& cycle) {
    if (Int moved = IndustrialPark::migrate_stock(cycle.state); moved > 0)
        report(cycle, {format_text("旧工厂备用原料已转入共享厂库%d份。", moved)});
}

void tell_what_is_ready(DayCycle& cycle) {
    for (const auto& [uid, item] : cycle.state.items().dict()) {
        const Value &chicks = item["state"]["incubation"], &brew = item["state"]["brew_batch"];
        if (item["kind"] == "incubator" && chicks["ready"].whole() == cycle.state.day)
            report(cycle, {format_text("孵蛋器 #%d 的%d只小鸡可以领取了，请预留鸡舍空间。", uid.whole(),
                                       chicks["left"].whole())});
        if (item["kind"] == "brewery" && brew["ready"].whole() == cycle.state.day)
            report(cycle,
                   {format_text("一桶%s酿好了，回酿造台收一下。", Brewing::recipe_name(brew["recipe"]))});
    }
}

void receive_orders(DayCycle& cycle) {
    if (Int arrived = cycle.phone_orders().morning(); arrived > 0)
        report(cycle, {format_text("订的%d件物品到了，请从柜台拖回店内库存。", arrived)});
}

void announce_rent(DayCycle& cycle) {
    WeeklyBusiness& weekly = cycle.weekly();
    const Int due = weekly.record["next_due"].whole();
    if (due == cycle.state.day + 3)
        report(cycle, {format_text("陆掌柜通知：第%d天%s%d，基础租金按经营天数分档调整。", due,
                                   weekly.owned() ? "维护费" : "租金", weekly.next_amount())});
    weekly.advance();
    const Int deadline = weekly.deadline();
    if (deadline >= cycle.state.day && deadline <= cycle.state.day + 2) report(cycle, {weekly.warning()});
}

void begin_day(DayCycle& cycle) {
    cycle.phase = "morning";
    cycle.trading.start_day(cycle.state.day);
    cycle.long_term().add_caravan(cycle.trading);
    WorldEvents::adjust_customers(cycle.trading);
}

// The morning, in its order. The day has just changed; each step adds its lines to the report.
using Step = void (*)(DayCycle&);
constexpr Step MORNING[] = {
    [](DayCycle& cycle) { report(cycle, SmallOrders::news(cycle.state)); },
    [](DayCycle& cycle) { MapMerchants::morning(cycle.state); },
    [](DayCycle& cycle) { report(cycle, FactoryParcels::morning(cycle.state)); },
    move_old_factory_stock,  // what came today can still be used there
    [](DayCycle& cycle) { report(cycle, RemoteFactory::morning(cycle.state)); },
    [](DayCycle& cycle) { report(cycle, FreightTrade::morning(cycle.state)); },
    tell_what_is_ready,
    [](DayCycle& cycle) { report(cycle, OpeningProfiles::grant_profession_facilities(cycle.state)); },
    [](DayCycle& cycle) { WaterPit::morning(cycle.state); },
    receive_orders,
    [](DayCycle& cycle) { report(cycle, WorldEvents::advance(cycle.state, cycle.trading.relationships)); },
    announce_rent,
    [](DayCycle& cycle) { cycle.state.minute = GameState::MORNING; },
    [](DayCycle& cycle) { OpeningSupplies::morning(cycle); },
    [](DayCycle& cycle) { ShopVisitorEvents::morning(cycle); },
    begin_day,
};

// Returns what is to be told of his money.
Lines begin_morning(DayCycle& cycle, Int factories) {
    Lines money;
    for (Step step : MORNING) {
        const Int cash = cycle.state.cash, known = cycle.morning_report.size();
        step(cycle);
        while (cycle.state.cash != cash && cycle.morning_report.size() > known) {
            money.push_back(cycle.morning_report[known]);
            cycle.morning_report.erase(known);
        }
    }
    if (factories > 0)
        money.insert(money.begin(), format_text("工厂昨夜用去%d现金，还剩%d。", factories, cycle.state.cash));
    return money;
}

// When the last day of grace has come: the whole debt is paid, or the run ends here and now.
std::string settle_rent(DayCycle& cycle, Lines& losses) {
    WeeklyBusiness& weekly = cycle.weekly();
    if (!weekly.failure_due()) return "";
    const Int owed = weekly.total();
    if (cycle.state.cash < owed) {
        weekly.end_lease();
        return "";
    }
    losses.push_back(format_text("宽限到期，陆掌柜收走了欠租%d。", owed));
    return weekly.apply("pay", Dict{{"amount", owed}, {"revision", weekly.record["revision"]}});
}

Plan plan_night(const DayCycle& live) {
    if (std::string reason = live.night_gate(); !reason.empty()) return {reason};
    const LayoutCheck evening = prepare_layout_snapshot(live.snapshot());
    if (!evening.error.empty()) return {evening.error};

    Shop copy;
    DayCycle& cycle = copy.cycle;
    if (std::string refusal = cycle.restore(evening.snapshot); !refusal.empty()) return {refusal};
    Told told;
    if (std::string refusal = settle_rent(cycle, told.losses); !refusal.empty()) return {refusal};
    if (cycle.weekly().ended()) {
        const SaveSnapshot last = cycle.snapshot();
        return {last.error(), {"租约将终止，本局经营结束。"}, last};
    }
    if (std::string refusal = settle(cycle, told); !refusal.empty()) return {refusal};
    cycle.state.day += 1;
    const Lines money = begin_morning(cycle, told.factories);
    const List others = std::exchange(cycle.morning_report, List());
    for (const Lines& lines : {told.losses, money}) report(cycle, lines);
    for (const Value& line : others.list()) cycle.morning_report.push(line);
    report(cycle, told.accounts);
    join_repeated(cycle.morning_report);

    const LayoutCheck morning = prepare_layout_snapshot(cycle.snapshot());
    if (!morning.error.empty()) return {morning.error};
    Lines logs;
    for (const Value& line : cycle.morning_report.list()) logs.push_back(line);
    return {"", logs, morning.snapshot};
}

}  // namespace

Settlement DayCycle::night_preview() const {
    Plan plan = plan_night(*this);
    return {plan.error, plan.logs};
}

std::string DayCycle::finish_day(SaveStore& store) {
    const Plan plan = plan_night(*this);
    Trial night{plan.error, plan.completed};
    night.save(store);
    return commit(night, Levels::silent);
}
