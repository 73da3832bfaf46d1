#include "rules/industry/career_transactions.h"

#include <algorithm>

#include "base/text.h"
#include "rules/business/weekly_business.h"
#include "rules/expedition/exploration.h"
#include "rules/industry/park_actions.h"
#include "rules/industry/remote_factory.h"
#include "rules/trade/trading.h"
#include "rules/trips/to_come.h"

namespace {

struct System {
    std::string_view name;
    std::string (*apply)(DayCycle& copy, const std::string& action, const Value& args);
};
constexpr System SYSTEMS[] = {{"factory", RemoteFactory::apply}, {"industry", IndustrialPark::apply}};

// What one does out there.
bool is_field_action(const std::string& system, const std::string& action) {
    if (system == "merchant")
        return is_one_of(action, {"visit", "buy", "arrange", "gift", "reset", "finish"});
    return (is_one_of(system, {"freight", "supply"}) && is_one_of(action, {"depart", "activate"})) ||
           (system == "freight" && action == "radio");
}

// On the road one drives, fights and comes home. Where the truck stops there is trade, and at a supplier's
// also goods to be bought and loaded.
bool fits_the_trip(const GameState& state, const std::string& system, const std::string& action) {
    if (system == "freight" && is_one_of(action, {"drive_pause", "lane", "drive_tick", "battle", "sell",
                                                  "sell_selected", "continue", "return"}))
        return true;
    const Value trip = FreightTrade::data(state)["trip"];
    const bool buys = (system == "supply" && action == "buy") || (system == "freight" && action == "pack_at");
    return trip["status"] == "trade" &&
           (is_field_action(system, action) || (trip["mode"] == "purchase" && buys));
}

}  // namespace

namespace CareerTransactions {

std::string guard(const DayCycle& cycle, const std::string& system, const std::string& action) {
    const GameState& state = cycle.state;
    const Exploration& outing = cycle.exploration();
    const bool is_freight = system == "freight", in_field = is_field_action(system, action);
    if (cycle.weekly().ended()) return DayCycle::LEASE_ENDED;
    if (is_freight && !FreightTrade::available(state)) return "购买收音机后才能使用。";
    if (system == "supply" && !state.inventories["shop"]["vehicles"]["owned"].has("freight_truck"))
        return "批发采购需要大货车。";
    const bool outing_waits = outing.record["paused"].flag() && FreightTrade::active(state) &&
                              (is_freight || (system == "supply" && action == "buy"));
    if (outing.active() && !in_field && !outing_waits) return "请先结束当前探索。";
    if (MapMerchants::active(state) && !in_field) return "请先处理当前采购。";
    if (!cycle.trading.basket.empty()) return "请先处理柜台这笔交易。";
    if (FreightTrade::active(state) && !fits_the_trip(state, system, action)) return "请先处理当前道路威胁。";
    return "";
}

DayCycle::Operation operation(const std::string& system, const std::string& action, const Value& args) {
    return [=](DayCycle& copy) -> std::string {
        if (std::string refusal = guard(copy, system, action); !refusal.empty()) return refusal;
        const auto found = std::ranges::find(SYSTEMS, system, &System::name);
        return found == std::end(SYSTEMS) ? "找不到职业系统。" : found->apply(copy, action, args);
    };
}

std::string run(DayCycle& cycle, SaveStore& store, const std::string& system, const std::string& action,
                const Value& args) {
    if (std::string refusal = guard(cycle, system, action); !refusal.empty()) return refusal;
    return cycle.act(store, operation(system, action, args));
}

}  // namespace CareerTransactions
