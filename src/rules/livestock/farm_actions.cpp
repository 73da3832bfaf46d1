// The animals, the fields and their water, and what is taken from them.
#include "rules/day/explore_tables.h"
#include "rules/facilities/to_come.h"
#include "rules/items/living_resources.h"
#include "rules/livestock/livestock.h"
#include "rules/livestock/to_come.h"
#include "rules/shop/shop_bulk_actions.h"
#include "rules/shop/shop_quick_actions.h"

namespace {

std::string bulk_fertilize(DayCycle& shop, const Value& plan) {
    if (is_out(shop)) return "回店后再补肥吧。";
    if (is_trading(shop)) return "先处理柜台上选好的货，再补肥吧。";
    if (!plan.is_dict()) return "请先查看补肥计划。";
    return tell(shop, ShopBulkActions::fertilize(shop.state, plan));
}

std::string bulk_water(DayCycle& shop, const Value& plan) {
    if (is_out(shop) || is_trading(shop)) return "回店并处理柜台交易后再补水。";
    if (!plan.is_dict()) return "请先查看补水计划。";
    return tell(shop, ShopBulkActions::water(shop.state, plan));
}

std::string batch_bottle(DayCycle& shop, const Value& plan) {
    if (is_out(shop) || is_trading(shop)) return "回店并处理柜台交易后再批量装瓶。";
    if (!plan.is_dict()) return "请先查看装瓶计划。";
    return tell(shop, BatchBottling::apply(shop.state, plan));
}

bool can_pour(const GameState& state, Int vessel) {
    return ShopQuickActions::accessible(state, vessel) && !ShopQuickActions::is_protected(state.item(vessel));
}

std::string pour_water(DayCycle& shop, const Value& choice) {
    if (is_out(shop)) return "回店后再装瓶吧。";
    if (is_trading(shop)) return "先处理柜台上选好的货，再装瓶吧。";
    const Value &source = choice["source"], &target = choice["target"], &ml = choice["amount"];
    if (!source.is_whole() || !target.is_whole() || !ml.is_whole()) return "请选择源容器和目标容器。";
    if (!can_pour(shop.state, source.whole()) || !can_pour(shop.state, target.whole()))
        return "请使用店内可操作、未留用的容器。";
    tell(shop, "已倒入指定容器，结果已保存。");
    return LivingResources::pour(shop.state, source.whole(), target.whole(), ml.whole());
}

std::string incubation_refusal(const DayCycle& shop, const Value& plan) {
    if (is_out(shop) || is_trading(shop)) return "回店并处理柜台交易后再孵化。";
    return plan.is_dict() ? "" : "请先查看孵化计划。";
}

std::string incubation_start(DayCycle& shop, const Value& plan) {
    if (std::string refusal = incubation_refusal(shop, plan); !refusal.empty()) return refusal;
    return tell(shop, Incubation::start(shop.state, plan));
}

std::string incubation_collect(DayCycle& shop, const Value& plan) {
    if (std::string refusal = incubation_refusal(shop, plan); !refusal.empty()) return refusal;
    return tell(shop, Incubation::collect(shop.state, plan));
}

std::string recycle_facility(DayCycle& shop, const Value& quote) {
    if (is_out(shop) || is_trading(shop)) return "回店并处理柜台交易后再回收。";
    if (!quote.is_dict()) return "请先查看回收报价。";
    return tell(shop, FacilityRecycling::apply(shop.state, quote));
}

std::string recover_rat(DayCycle& shop, const Value& rat) {
    if (is_out(shop)) return "回店后再处理动物吧。";
    if (!rat.is_whole()) return "请选择要处理的老鼠。";
    return shop.husbandry.recover_rat(rat.whole());
}

std::string quick_refusal(const DayCycle& shop, const Value& uid) {
    if (is_out(shop)) return "回店后再操作吧。";
    return uid.is_whole() ? "" : "请选择操作对象。";
}

std::string quick_harvest(DayCycle& shop, const Value& crop) {
    if (std::string refusal = quick_refusal(shop, crop); !refusal.empty()) return refusal;
    return tell(shop, ShopQuickActions::harvest(shop.state, crop.whole()));
}

std::string uproot_crop(DayCycle& shop, const Value& crop) {
    if (std::string refusal = quick_refusal(shop, crop); !refusal.empty()) return refusal;
    return tell(shop, ShopQuickActions::harvest(shop.state, crop.whole(), true));
}

std::string harvest_mature(DayCycle& shop, const Value& soil) {
    if (std::string refusal = quick_refusal(shop, soil); !refusal.empty()) return refusal;
    return tell(shop, ShopQuickActions::harvest_mature(shop.state, soil.whole()));
}

std::string quick_butcher(DayCycle& shop, const Value& animal) {
    if (std::string refusal = quick_refusal(shop, animal); !refusal.empty()) return refusal;
    return tell(shop, ShopQuickActions::butcher(shop.state, animal.whole()));
}

std::string harvest_crop(DayCycle& shop, const Value& choice) {
    if (is_out(shop)) return "回店后再收割吧。";
    const Value &crop = choice["crop"], &destination = choice["destination"];
    if (!crop.is_whole() || !destination.is_text()) return "请选择作物和收获位置。";
    return shop.farming.harvest(crop.whole(), destination);
}

std::string reap_crop(DayCycle& shop, const Value& choice) {
    if (is_out(shop)) return "回店后再收割吧。";
    const Value &sickle = choice["tool"], &crop = choice["crop"];
    if (!sickle.is_whole() || !crop.is_whole()) return "请选择镰刀和作物。";
    return ToolActions::reap(shop.state, sickle.whole(), crop.whole());
}

std::string knife_refusal(const DayCycle& shop, const Value& choice) {
    if (is_out(shop)) return "回店后再分肉吧。";
    return choice["tool"].is_whole() && choice["target"].is_whole() ? "" : "请选择剔骨刀和分肉对象。";
}

std::string cut_meat(DayCycle& shop, const Value& choice) {
    if (std::string refusal = knife_refusal(shop, choice); !refusal.empty()) return refusal;
    return Livestock::cut_meat(shop.state, choice["tool"].whole(), choice["target"].whole());
}

std::string butcher(DayCycle& shop, const Value& choice) {
    if (std::string refusal = knife_refusal(shop, choice); !refusal.empty()) return refusal;
    return Livestock::butcher(shop.state, choice["tool"].whole(), choice["target"].whole());
}

std::string collector_upgrade(DayCycle& shop, const Value& pit) {
    if (is_out(shop)) return "回店后再改装集水桶吧。";
    if (!pit.is_whole()) return "请选择集水桶。";
    return WaterPit::upgrade(shop.state, pit.whole());
}

std::string pit_take(DayCycle& shop, const Value& choice) {
    if (is_out(shop)) return "回店后再取水吧。";
    const Value &pit = choice["pit"], &vessel = choice["vessel"];
    if (!pit.is_whole() || !vessel.is_whole()) return "请选择集水桶和容器。";
    return WaterPit::take(shop.state, pit.whole(), vessel.whole());
}

constexpr ExploreAction ACTIONS[] = {
    {"bulk_fertilize", bulk_fertilize},
    {"bulk_water", bulk_water},
    {"batch_bottle", batch_bottle},
    {"pour_water", pour_water},
    {"incubation_start", incubation_start},
    {"incubation_collect", incubation_collect},
    {"recycle_facility", recycle_facility},
    {"recover_rat", recover_rat},
    {"quick_harvest", quick_harvest},
    {"uproot_crop", uproot_crop},
    {"harvest_mature", harvest_mature},
    {"quick_butcher", quick_butcher},
    {"harvest_crop", harvest_crop},
    {"reap_crop", reap_crop},
    {"cut_meat", cut_meat},
    {"butcher", butcher},
    {"collector_upgrade", collector_upgrade},
    {"pit_take", pit_take},
};

}  // namespace

const std::span<const ExploreAction> FARM_ACTIONS = ACTIONS;
