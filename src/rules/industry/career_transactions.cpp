/*
 * Passes a decision to the factory or the industry system, looked up by name. `run` checks the
 * guard on the shop as it is, then lets `act` carry out the operation, which checks the same guard
 * on its copy.
 */
#include "rules/industry/career_transactions.h"

#include <algorithm>

#include "rules/business/weekly_business.h"
#include "rules/industry/park_actions.h"
#include "rules/industry/remote_factory.h"
#include "rules/trade/trading.h"

namespace {

struct System {
    std::string_view name;
    std::string (*apply)(DayCycle& copy, const std::string& action, const Value& args);
};
constexpr System SYSTEMS[] = {{"factory", RemoteFactory::apply}, {"industry", IndustrialPark::apply}};

}  // namespace

namespace CareerTransactions {

static std::string guard(const DayCycle& cycle) {
    if (cycle.weekly().ended()) return DayCycle::LEASE_ENDED;
    if (std::string away = cycle.away_refusal("industry"); !away.empty()) return away;
    return cycle.trading.basket.empty() ? "" : "请先处理柜台这笔交易。";
}

// The lambda captures all three arguments by value, so it may outlive the caller's strings. A name
// that isn't in SYSTEMS ends in a refusal.
DayCycle::Operation operation(const std::string& system, const std::string& action, const Value& args) {
    return [=](DayCycle& copy) -> std::string {
        if (std::string refusal = guard(copy); !refusal.empty()) return refusal;
        const auto found = std::ranges::find(SYSTEMS, system, &System::name);
        return found == std::end(SYSTEMS) ? "找不到职业系统。" : found->apply(copy, action, args);
    };
}

std::string run(DayCycle& cycle, SaveStore& store, const std::string& system, const std::string& action,
                const Value& args) {
    // Refusing here spares `act` the call when the answer is already known.
    if (std::string refusal = guard(cycle); !refusal.empty()) return refusal;
    return cycle.act(store, operation(system, action, args));
}

}  // namespace CareerTransactions
