#include "rules/trips/freight_demand_limits.h"

#include <algorithm>

#include "base/chance.h"
#include "base/text.h"

namespace FreightDemandLimits {

static constexpr Goods ALL[] = {{"food", "食物", {10, 14, 18}, 4},
                                {"water", "饮用水", {12, 16, 20}, 4},
                                {"medical", "药品", {4, 6, 8}, 2},
                                {"weapon", "武器", {2, 3, 4}, 1}};
constinit const std::span<const Goods> GOODS = ALL;

const Goods* find(const std::string& category) {
    const auto found = std::ranges::find(GOODS, category, &Goods::category);
    return found == GOODS.end() ? nullptr : &*found;
}

static Int center(const Goods& goods, const Value& demand) {
    return goods.centers[std::clamp<Int>(demand["level"].whole(), 0, 2)];
}

// Drawn for all sorts, also for those that nobody has asked for.
Dict limits(const Value& demand) {
    if (demand.has("quantity_limits")) return demand["quantity_limits"];
    Random random(text_hash(format_text("freight-demand-units-v1:%d:%d:%d", demand["day"].whole(),
                                        demand["id"].whole(), demand["level"].whole())));
    Dict drawn;
    for (const Goods& goods : GOODS) {
        const Int fewer = random.whole(-goods.spread, 0);
        drawn.set(goods.category, center(goods, demand) + fewer + random.whole(0, goods.spread));
    }
    return drawn;
}

// A camp that bought before pieces were counted wants no more.
Dict sold(const Value& demand) {
    if (demand.has("quantity_sold")) return demand["quantity_sold"];
    Dict counted = limits(demand);
    if (demand["budget_spent"].whole() > 0) return counted;
    for (const Goods& goods : GOODS) counted.set(goods.category, 0);
    return counted;
}

Int remaining(const Value& demand, const std::string& category) {
    if (!find(category) || !demand["categories"].contains(category)) return 0;
    return std::max<Int>(0, difference(limits(demand)[category].whole(), sold(demand)[category].whole()));
}

bool available(const Value& demand) {
    return std::ranges::any_of(demand["categories"].list(),
                               [&](const Value& category) { return remaining(demand, category) > 0; });
}

bool migrate(Edit demand) {
    if (demand.has("quantity_version")) return false;
    const Dict most = limits(demand), before = sold(demand);
    demand["quantity_limits"] = most;
    demand["quantity_sold"] = before;
    demand["quantity_version"] = 1;
    return true;
}

bool invalid(const Value& demand) {
    const Value &most = demand["quantity_limits"], &given = demand["quantity_sold"];
    if (!demand.has("quantity_version")) return demand.has("quantity_limits") || demand.has("quantity_sold");
    if (!demand["quantity_version"].is_whole(1, 1) || !most.is_dict() || !given.is_dict()) return true;
    const auto count = static_cast<Int>(GOODS.size());
    if (most.size() != count || given.size() != count) return true;
    return std::ranges::any_of(GOODS, [&](const Goods& goods) {
        const Int usual = center(goods, demand);
        const Value& limit = most[goods.category];
        return !limit.is_whole(usual - goods.spread, usual + goods.spread) ||
               !given[goods.category].is_whole(0, limit.whole());
    });
}

}  // namespace FreightDemandLimits
