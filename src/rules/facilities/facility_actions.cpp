// Water in vessels and in the barrel, and facilities that are given up.
#include "rules/day/explore_tables.h"
#include "rules/facilities/batch_bottling.h"
#include "rules/facilities/facility_recycling.h"
#include "rules/facilities/water_pit.h"
#include "rules/items/living_resources.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trade/trading.h"

namespace {

// Checks the plan's shape alone; what it holds is for BatchBottling::apply to judge.
std::string batch_bottle(DayCycle& shop, const Value& plan) {
    if (shop.is_away() || is_trading(shop)) return "回店并处理柜台交易后再批量装瓶。";
    if (!plan.is_dict()) return "请先查看装瓶计划。";
    return tell(shop, BatchBottling::apply(shop.state, plan));
}

// Asked of both ends of a pour: a vessel out of reach or set aside may neither give nor take.
bool can_pour(const GameState& state, Int vessel) {
    return ShopQuickActions::accessible(state, vessel) && !ShopQuickActions::is_protected(state.item(vessel));
}

std::string pour_water(DayCycle& shop, const Value& choice) {
    if (shop.is_away()) return "回店后再装瓶吧。";
    if (is_trading(shop)) return "先处理柜台上选好的货，再装瓶吧。";
    const Value &source = choice["source"], &target = choice["target"], &ml = choice["amount"];
    // All three have to be whole numbers before they are read as such below. The amount is passed
    // on as it came.
    if (!source.is_whole() || !target.is_whole() || !ml.is_whole()) return "请选择源容器和目标容器。";
    if (!can_pour(shop.state, source.whole()) || !can_pour(shop.state, target.whole()))
        return "请使用店内可操作、未留用的容器。";
    tell(shop, "已倒入指定容器，结果已保存。");
    return LivingResources::pour(shop.state, source.whole(), target.whole(), ml.whole());
}

// Expects the quote as FacilityRecycling::preview made it, since apply refuses one that differs
// from a fresh quote.
std::string recycle_facility(DayCycle& shop, const Value& quote) {
    if (shop.is_away() || is_trading(shop)) return "回店并处理柜台交易后再回收。";
    if (!quote.is_dict()) return "请先查看回收报价。";
    return tell(shop, FacilityRecycling::apply(shop.state, quote));
}

std::string collector_upgrade(DayCycle& shop, const Value& pit) {
    if (shop.is_away()) return "回店后再改装集水桶吧。";
    if (is_trading(shop)) return Trading::LAID_OUT;
    if (!pit.is_whole()) return "请选择集水桶。";
    return WaterPit::upgrade(shop.state, pit.whole());
}

// Being away stops this; a trade at the counter doesn't.
std::string pit_take(DayCycle& shop, const Value& choice) {
    if (shop.is_away()) return "回店后再取水吧。";
    const Value &pit = choice["pit"], &vessel = choice["vessel"];
    if (!pit.is_whole() || !vessel.is_whole()) return "请选择集水桶和容器。";
    return WaterPit::take(shop.state, pit.whole(), vessel.whole());
}

// Each function takes the shop and one value, whose shape it checks itself, and answers with a
// text. A new action needs a row here to be found through FACILITY_ACTIONS.
constexpr ExploreAction ACTIONS[] = {
    {"batch_bottle", batch_bottle},
    {"pour_water", pour_water},
    {"recycle_facility", recycle_facility},
    {"collector_upgrade", collector_upgrade},
    {"pit_take", pit_take},
};

}  // namespace

// The span owns nothing, but the table behind it is static and lasts as long as the program.
const std::span<const ExploreAction> FACILITY_ACTIONS = ACTIONS;
