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
#include "rules/trade/customer_visits.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/trading.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/merchant_stock.h"

namespace {

struct Plan {
    std::string error;
    MorningNews news;
    SaveSnapshot completed;
};

// What is settled in each place, in the order in which it happens.
std::string settle(DayCycle& cycle, MorningNews& news) {
    const Int day = cycle.state.day;
    const auto refusal_of = [&](const Settlement& place) {
        news.add(place.news);
        return place.error;
    };
    // Each place is settled only if those before it had no refusal, so the first refusal ends the
    // chain and is what comes back. Supplies are allocated after survival and before husbandry and
    // farming are settled. The day is still the one that is ending.
    std::string refusal = refusal_of(cycle.survival().settle_day(day));
    if (refusal.empty()) news.add(NightSupply::allocate(cycle.state));
    if (refusal.empty()) refusal = refusal_of(cycle.husbandry.settle_day(day));
    if (refusal.empty()) refusal = refusal_of(cycle.farming.settle_day(day));
    if (refusal.empty()) refusal = refusal_of(cycle.cooking().settle_day(day));
    if (refusal.empty()) refusal = refusal_of(cycle.purification().settle_day(day));
    return refusal;
}

// Returns what they have cost, for the player, or "".
std::string settle_factories(GameState& state, MorningNews& news) {
    // Both figures are taken before settling, which works on the same state. Had the player 500 in
    // cash and a debt of 120, and 300 in cash afterwards, then 200 was spent and min(200, 120) =
    // 120 is passed on as the part for old debt. If the cash has not fallen, the answer is empty
    // and plan_night tells no line.
    const Int cash = state.cash, old_debt = IndustrialPark::debt(state);
    news.add(IndustrialPark::settle(state, state.day));
    const Int spent = cash - state.cash;
    return spent > 0 ? IndustrialPark::with_debt(spent, std::min(spent, old_debt)) : "";
}

void move_old_factory_stock(DayCycle& cycle, MorningNews& news) {
    if (Int moved = IndustrialPark::migrate_stock(cycle.state); moved > 0)
        news.tell(MorningNews::gained, format_text("旧工厂备用原料已转入共享厂库%d份。", moved));
}

// The day has already been raised when this runs, and the comparison is for equality: a batch
// ready on day 8 is told on the morning of day 8 and not again on day 9, fetched or not.
void tell_what_is_ready(DayCycle& cycle, MorningNews& news) {
    for (const auto& [uid, item] : cycle.state.items().dict()) {
        const Value &chicks = item["state"]["incubation"], &brew = item["state"]["brew_batch"];
        if (item["kind"] == "incubator" && chicks["ready"].whole() == cycle.state.day)
            news.tell(MorningNews::gained, format_text("孵蛋器 #%d 的%d只雏鸡可以领取了，请预留鸡舍空间。",
                                                       uid.whole(), chicks["left"].whole()));
        if (item["kind"] == "brewery" && brew["ready"].whole() == cycle.state.day)
            news.tell(MorningNews::gained,
                      format_text("一桶%s酿好了，回酿造台收一下。", Brewing::recipe_name(brew["recipe"])));
    }
}

void receive_orders(DayCycle& cycle, MorningNews& news) {
    if (Int arrived = cycle.phone_orders().morning(); arrived > 0)
        news.tell(MorningNews::gained, format_text("订的%d件物品到了，请从柜台拖回店内库存。", arrived));
}

void announce_rent(DayCycle& cycle, MorningNews& news) {
    WeeklyBusiness& weekly = cycle.weekly();
    const Int due = weekly.record["next_due"].whole();
    // With rent due on day 10 this holds on the morning of day 7 alone. next_due is read before
    // advance(), so the notice goes by the record as it stood until then.
    if (due == cycle.state.day + 3)
        news.tell(MorningNews::heard, format_text("陆掌柜通知：第%d天%s%d", due,
                                                  weekly.owned() ? "维护费" : "租金", weekly.next_amount()) +
                                          (weekly.owned() ? "。" : "，基础租金按经营天数分档调整。"));
    weekly.advance();
    const Int deadline = weekly.deadline();
    // A deadline on day 10 gives a warning on the mornings of days 8, 9 and 10; one already past
    // gives none.
    if (deadline >= cycle.state.day && deadline <= cycle.state.day + 2)
        news.tell(MorningNews::due, weekly.warning());
}

// The last step of the morning. Until it runs, phase still holds the value from the day before.
// start_day comes first, so the caravan and the customers meet a trading day that has already
// begun.
void begin_day(DayCycle& cycle, MorningNews&) {
    cycle.phase = "morning";
    cycle.trading.start_day(cycle.state.day);
    cycle.long_term().add_caravan(cycle.trading);
    WorldEvents::adjust_customers(cycle.trading);
}

// The morning, in its order. The day has just changed.
using Step = void (*)(DayCycle&, MorningNews&);
// Run from top to bottom by plan_night, on the copy. A step has no way to refuse, so what can fail
// belongs in settle() before it. Moving a step changes what the later ones find in the state.
constexpr Step MORNING[] = {
    [](DayCycle& cycle, MorningNews& news) { news.add(SmallOrders::news(cycle.state)); },
    [](DayCycle& cycle, MorningNews& news) {
        news.add(CustomerVisits::news(cycle.trading.relationships, cycle.state.day));
    },
    [](DayCycle& cycle, MorningNews&) { MapMerchants::morning(cycle.state); },
    [](DayCycle& cycle, MorningNews& news) { news.add(FactoryParcels::morning(cycle.state)); },
    move_old_factory_stock,  // what came today can still be used there
    [](DayCycle& cycle, MorningNews& news) {
        news.tell(MorningNews::gained, RemoteFactory::morning(cycle.state));
    },
    [](DayCycle& cycle, MorningNews& news) {
        news.tell(MorningNews::heard, FreightTrade::morning(cycle.state));
    },
    tell_what_is_ready,
    [](DayCycle& cycle, MorningNews& news) {
        news.tell(MorningNews::heard, OpeningProfiles::grant_profession_facilities(cycle.state));
    },
    [](DayCycle& cycle, MorningNews&) { WaterPit::morning(cycle.state); },
    receive_orders,
    [](DayCycle& cycle, MorningNews& news) {
        news.tell(MorningNews::heard, WorldEvents::advance(cycle.state, cycle.trading.relationships));
    },
    announce_rent,
    [](DayCycle& cycle, MorningNews&) { cycle.state.minute = GameState::MORNING; },
    [](DayCycle& cycle, MorningNews& news) {
        news.tell(MorningNews::gained, OpeningSupplies::morning(cycle));
    },
    [](DayCycle& cycle, MorningNews& news) {
        news.tell(MorningNews::money, ShopVisitorEvents::morning(cycle.state));
    },
    begin_day,
};

// When the last day of grace has come: the whole debt is paid, or the run ends here and now.
std::string settle_rent(DayCycle& cycle, MorningNews& news) {
    WeeklyBusiness& weekly = cycle.weekly();
    if (!weekly.failure_due()) return "";
    const Int owed = weekly.total();
    // Cash equal to the debt is enough: 300 pays 300, 299 ends the lease. The end is no refusal,
    // so the answer is empty and the caller has to ask ended() afterwards.
    if (cycle.state.cash < owed) {
        weekly.end_lease();
        return "";
    }
    news.tell(MorningNews::lost, format_text("宽限到期，陆掌柜收走了欠租%d。", owed));
    return weekly.apply("pay", Dict{{"amount", owed}, {"revision", weekly.record["revision"]}});
}

Plan plan_night(const DayCycle& live) {
    if (std::string reason = live.night_gate(); !reason.empty()) return {reason};
    const LayoutCheck evening = prepare_layout_snapshot(live.snapshot());
    if (!evening.error.empty()) return {evening.error};

    Shop copy;
    DayCycle& cycle = copy.cycle;
    if (std::string refusal = cycle.restore(evening.snapshot); !refusal.empty()) return {refusal};
    MorningNews news;
    if (std::string refusal = settle_rent(cycle, news); !refusal.empty()) return {refusal};
    // An ended lease stops the night here: no place is settled, the day is not raised, and the
    // world as it stands becomes the last save.
    if (cycle.weekly().ended()) {
        const SaveSnapshot last = cycle.snapshot();
        return {last.error(), {MorningNews::lost, "租约将终止，本局经营结束。"}, last};
    }
    if (std::string refusal = settle(cycle, news); !refusal.empty()) return {refusal};
    const std::string factories = settle_factories(cycle.state, news);
    FishingInventory::discard_unclaimed(cycle.state);
    cycle.state.day += 1;
    for (Step step : MORNING) step(cycle, news);
    // Told after the morning steps, so that the cash named is what is left once they are through.
    // lines() sorts it in among the money lines.
    if (!factories.empty())
        news.tell(MorningNews::money,
                  format_text("工厂昨夜花了%s，你手里还剩%d现金。", factories, cycle.state.cash));
    cycle.morning_report = List(news.lines());

    // The morning may have brought things in, so the layout is prepared a second time. The
    // snapshot handed on is the prepared one, with the report already in it.
    const LayoutCheck morning = prepare_layout_snapshot(cycle.snapshot());
    if (!morning.error.empty()) return {morning.error};
    return {"", news, morning.snapshot};
}

}  // namespace

Settlement DayCycle::night_preview() const {
    const Plan plan = plan_night(*this);
    return {plan.error, plan.news};
}

std::string DayCycle::finish_day(SaveStore& store) {
    const Plan plan = plan_night(*this);
    // The night is worked out afresh, not taken from an earlier preview. The news needs no passing
    // on, as an ordinary night has its report inside the completed snapshot.
    Trial night{plan.error, plan.completed};
    night.save(store);
    return commit(night, Levels::silent);
}
