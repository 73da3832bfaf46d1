#include "rules/fishing/fishing_chum.h"

#include <algorithm>

#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/fishing/bait_stats.h"
#include "rules/fishing/fishing_profile.h"
#include "rules/fishing/fishing_reach.h"
#include "rules/fishing/fishing_station.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"

namespace FishingChum {

bool eligible(const GameState& state) { return state.inventories["shop"]["opening"]["id"] == "fisher"; }

bool is_thrown(const Value& profile) { return profile["chum"]["rounds"].whole() > 0; }

double attraction(const Value& profile) { return is_thrown(profile) ? 4 : 1; }

std::string receipt(const Value& profile) {
    std::vector<std::string> parts;
    for (const auto& [kind, units] : profile["chum"]["costs"].dict())
        parts.push_back(format_text("%s ×%d", ItemCatalog::name_of(std::string(kind.text())), units.whole()));
    return parts.empty() ? "" : "打窝已扣除：" + joined(parts, "、");
}

static std::vector<Value> cheapest_first(const DayCycle& shop) {
    const FishingReach reach(shop);
    std::vector<Value> baits;
    for (const auto& [uid, item] : shop.state.items().dict())
        if (BaitStats::supports(item["kind"]) && reach.has_inside(item)) baits.push_back(item);
    std::ranges::sort(baits, {}, [](const Value& bait) {
        return std::pair(ItemValues::item_value(bait["kind"], bait["state"]), bait["uid"].whole());
    });
    return baits;
}

Quote preview(const DayCycle& shop) {
    if (!eligible(shop.state)) return {"只有钓鱼佬可以打窝。"};
    if (std::string refusal = FishingStation::access_error(shop); !refusal.empty()) return {refusal};
    if (FishingProfile::record(shop.state).has("chum")) return {"这一竿已经打过窝了。"};
    Quote quote;
    Int missing = COST;
    for (const Value& bait : cheapest_first(shop)) {
        const Int amount = std::min(missing, bait["quantity"].whole());
        if (amount == 0) break;
        quote.sources.push_back({bait["uid"].whole(), amount});
        quote.costs.edit(bait["kind"]) += amount;
        missing -= amount;
    }
    if (missing > 0) quote.error = "可用鱼饵不足5个，未扣除。";
    return quote;
}

std::string activate(DayCycle& shop) {
    const Quote quote = preview(shop);
    if (!quote.error.empty()) return quote.error;
    for (const Quote::Source& source : quote.sources) shop.state.use_up(source.uid, source.amount);
    FishingProfile::edit(shop.state)["chum"] = Dict{{"rounds", 1}, {"costs", quote.costs}};
    return "";
}

std::string validation_error(const Value& inventories) {
    const Value &profile = inventories["shop"][FishingProfile::KEY], &chum = profile["chum"];
    if (!profile.is_nothing() && !profile.is_dict()) return "钓鱼职业记录无效。";
    if (!profile.has("chum")) return "";
    if (!chum["rounds"].is_whole(1, 1000000) || !chum["costs"].is_dict()) return "打窝记录无效。";
    Int thrown = 0;
    for (const auto& [kind, units] : chum["costs"].dict()) {
        if (!BaitStats::supports(std::string(kind.text())) || !units.is_whole(1, INT64_MAX))
            return "打窝消耗记录无效。";
        thrown = sum(thrown, units.whole());
    }
    return thrown == chum["rounds"].whole() * COST ? "" : "打窝消耗数量无效。";
}

}  // namespace FishingChum
