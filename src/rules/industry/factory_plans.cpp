/*
 * Answers what a factory would do and earn without changing the state it is given. The questions
 * about tonight play the real night on a copy and read the results from there. The questions about
 * money work from prices, wages and upkeep alone: economy_preview reckons one day, and
 * rent_cashflow repeats that day over half a year with the shop's rent taken off.
 */
#include "rules/industry/factory_plans.h"

#include <algorithm>

#include "rules/business/business_goal.h"
#include "rules/business/weekly_business.h"
#include "rules/industry/factory_night.h"
#include "rules/industry/factory_parcels.h"
#include "rules/industry/scrap_station.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"

namespace IndustrialPark {

Int input_available(const GameState& state, const std::string& input) {
    return FactorySupply(state, input).amount;
}

// Adds up what this factory made today and has lying in parcels. A delivery names only the uid, so
// the quantity comes from the item itself. Parcels still waiting from earlier days don't count.
static Int on_the_way(const GameState& state, const std::string& producer) {
    Int units = 0;
    for (const Value& parcel : FactoryParcels::all(state).list())
        for (const Value& delivery : parcel["deliveries"].list())
            if (delivery["producer"] == producer && delivery["produced_day"] == state.day)
                units += state.item(delivery["uid"].whole())["quantity"].whole();
    return units;
}

ProductionPreview production_preview(const GameState& state, const std::string& id) {
    const FactoryInfo factory = factory_info(state, id);
    if (!factory.kind.exists()) return {.error = "找不到这个工厂。"};
    ProductionPreview plan;
    for (const auto& [input, amount] : factory.kind.inputs.dict())
        plan.inputs_available.set(input, input_available(state, std::string(input.text())));
    // Both lists start out equal, so a plan that stops at an error below still shows the stock.
    plan.inputs_before_production = plan.inputs_available;
    if (!factory.owned)
        plan.error = "还没有这个工厂。";
    else if (data(state)["last_settled"].whole() >= state.day)
        plan.error = "今天已经结算过生产。";
    // Stops before the costly copy of the whole state; count, staffing and pay stay 0.
    if (!plan.error.empty()) return plan;

    GameState copy = state;
    FactoryNight night(copy, state.day, id);
    night.work();
    // A reason doesn't end the plan: a night cut short has both an error and a count above 0.
    plan.error = night.reason;
    plan.inputs_before_production = night.inputs;
    // The night writes its result into the record, so it must be read from the copy; the original
    // still holds the night before.
    plan.count = data(copy)["factories"][id]["last_count"].whole();
    plan.output_units = factory.units(plan.count);
    plan.overflow_units = on_the_way(copy, id);
    plan.staffing = factory.kind.is_scrap_station() ? Staffing{0, plan.count}
                                                    : staffing(plan.count, factory.kind.capacity);
    plan.base_pay = plan.staffing.workers * factory.employee_wage;
    plan.piece_pay = plan.count * factory.kind.wage;
    return plan;
}

// The state comes by value, so settling it leaves the caller's alone. Cash is set first because
// the result is the difference: 500 before and 380 after gives 120.
Int cost_of_tonight(GameState state, Int cash) {
    state.cash = cash;
    settle(state, state.day);
    return cash - state.cash;
}

// Inputs count "meat" in grams and other things in units, so the price must be for the same
// measure: 200 g come to 70.
static double price_of(const std::string& input) {
    constexpr double MEAT_GRAM = 0.35;
    return input == "meat" ? MEAT_GRAM : static_cast<double>(ItemCatalog::get_definition(input).price);
}

// A worker counts as one batch here, and his wage is the only cost. Material, upkeep, investment
// and payback keep their 0.
static EconomyPreview economy_of_scrap(const FactoryInfo& station, Int workers) {
    const Int most = ScrapStation::MAX_WORKERS;
    workers = workers < 0 ? most : std::min(workers, most);
    const Int wage = workers * station.employee_wage;
    const double revenue = static_cast<double>(workers) * ScrapStation::expected_value(),
                 cost = static_cast<double>(wage);
    return {.employees = workers,
            .batches = workers,
            .units = station.units(workers),
            .wage = wage,
            .cost = cost,
            .revenue = revenue,
            .profit = revenue - cost};
}

EconomyPreview economy_preview(const GameState& state, const std::string& id, Int batches, Int equipment) {
    const FactoryInfo factory = factory_info(state, id);
    const FactoryKind& kind = factory.kind;
    // Must come before staffing, which divides by the kind's capacity; a blank kind has 0 there.
    if (!kind.exists()) return {};
    if (kind.is_scrap_station()) return economy_of_scrap(factory, batches);

    EconomyPreview day;
    day.equipment = equipment < 0 ? factory.equipment : equipment;
    const Int most = kind.capacity * day.equipment;
    // Asking for more than the machines can do is cut down: 25 batches on 2 machines of 10 each
    // become 20.
    day.batches = batches < 0 ? most : std::min(batches, most);
    const Staffing needed = staffing(day.batches, kind.capacity);
    day.active_equipment = needed.machines;
    day.employees = needed.workers;
    double materials = 0;  // of a batch
    for (const auto& [input, amount] : kind.inputs.dict())
        materials += amount.number() * price_of(std::string(input.text()));
    day.material = materials * static_cast<double>(day.batches);
    day.wage = day.employees * factory.employee_wage + day.batches * kind.wage;
    // Upkeep is for all machines, also those that active_equipment leaves idle; wages follow only
    // the machines needed.
    day.maintenance = kind.maintenance * day.equipment;
    day.units = day.batches * kind.output;
    day.unit_price = ItemCatalog::get_definition(kind.product).price;
    day.revenue = static_cast<double>(day.units * day.unit_price);
    day.cost = day.material + static_cast<double>(day.wage + day.maintenance);
    day.profit = day.revenue - day.cost;
    // The price of the factory includes its first machine. At a price of 1000 and 500 for each
    // further machine, three machines cost 2000.
    day.investment = kind.price + (day.equipment - 1) * factory.equipment_price;
    // Without a profit it stays 0, which means never, and nothing is divided by 0 or less.
    if (day.profit > 0) day.payback_days = ceiled(static_cast<double>(day.investment) / day.profit);
    day.break_even_units = ceiled(day.cost / static_cast<double>(day.unit_price));
    return day;
}

RentCashflow rent_cashflow(const GameState& state, const std::string& id, double sell_through) {
    constexpr Int HALF_A_YEAR = 180, OWNERS_FEE = 200, LAST_RENT = 1100;
    const EconomyPreview day = economy_preview(state, id);
    const bool owned = BusinessGoal::data(state)["owned_day"].whole() > 0;
    // Only revenue shrinks with poor sales, since everything is still made and paid for: 1000 of
    // revenue at 0.8 with a cost of 600 leaves 200.
    RentCashflow flow{.daily_factory_profit = day.revenue * std::clamp(sell_through, 0.0, 1.0) - day.cost};
    double earned = 0;
    for (Int elapsed = 0; elapsed < HALF_A_YEAR; ++elapsed) {
        const Int date = state.day + elapsed;
        earned += flow.daily_factory_profit;
        if (date % WeeklyBusiness::WEEK == 0)
            earned -= static_cast<double>(owned ? OWNERS_FEE : WeeklyBusiness::base_rent(date));
        const bool paid_back = earned >= static_cast<double>(day.investment);
        // Keeps the first day on which the investment is covered, even if a later rent pushes the
        // sum below it again. Days are counted from 1, elapsed from 0.
        if (paid_back && flow.payback_days == 0) flow.payback_days = elapsed + 1;
        // Elapsed 27 closes the 28th day, as 55 closes the 56th, with any rent due that day
        // already taken off.
        if (elapsed == 27) flow.operating_net_28 = earned;
        if (elapsed == 55) flow.operating_net_56 = earned;
    }
    // Spreads one fixed weekly sum over the days, the owner's fee or LAST_RENT, rather than asking
    // for the rent of a certain date.
    flow.late_daily_after_rent = flow.daily_factory_profit -
                                 static_cast<double>(owned ? OWNERS_FEE : LAST_RENT) / WeeklyBusiness::WEEK;
    return flow;
}

}  // namespace IndustrialPark
