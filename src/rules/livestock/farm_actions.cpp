// The animals and the fields, and what is taken from them.
#include "rules/day/explore_tables.h"
#include "rules/facilities/tool_actions.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/field_care.h"
#include "rules/livestock/gathering.h"
#include "rules/livestock/husbandry.h"
#include "rules/livestock/incubation.h"
#include "rules/livestock/livestock.h"

namespace {

// The plan has to be a dict, which the player gets by looking at the preview first. Being away is
// tested before an open trade, so that is the reason given when both hold.
std::string bulk_fertilize(DayCycle& shop, const Value& plan) {
    if (shop.is_away()) return "回店后再补肥吧。";
    if (is_trading(shop)) return "先处理柜台上选好的货，再补肥吧。";
    if (!plan.is_dict()) return "请先查看补肥计划。";
    return tell(shop, ShopBulkActions::fertilize(shop.state, plan));
}

// Refuses in the same cases as bulk_fertilize(), but with one message for being away and for an
// open trade.
std::string bulk_water(DayCycle& shop, const Value& plan) {
    if (shop.is_away() || is_trading(shop)) return "回店并处理柜台交易后再补水。";
    if (!plan.is_dict()) return "请先查看补水计划。";
    return tell(shop, ShopBulkActions::water(shop.state, plan));
}

// An empty text means go ahead. Starting and collecting share these conditions, so both need a
// plan.
std::string incubation_refusal(const DayCycle& shop, const Value& plan) {
    if (shop.is_away() || is_trading(shop)) return "回店并处理柜台交易后再孵化。";
    return plan.is_dict() ? "" : "请先查看孵化计划。";
}

// A refusal returns before Incubation gets the state, so nothing has changed by then.
std::string incubation_start(DayCycle& shop, const Value& plan) {
    if (std::string refusal = incubation_refusal(shop, plan); !refusal.empty()) return refusal;
    return tell(shop, Incubation::start(shop.state, plan));
}

std::string incubation_collect(DayCycle& shop, const Value& plan) {
    if (std::string refusal = incubation_refusal(shop, plan); !refusal.empty()) return refusal;
    return tell(shop, Incubation::collect(shop.state, plan));
}

// Being away stops this, but an open trade isn't tested, unlike in the bulk actions. The uid goes
// to the shop's own husbandry, whose answer is returned as it is.
std::string recover_rat(DayCycle& shop, const Value& rat) {
    if (shop.is_away()) return "回店后再处理动物吧。";
    if (!rat.is_whole()) return "请选择要处理的老鼠。";
    return shop.husbandry.recover_rat(rat.whole());
}

// Shared by the quick actions, which get a bare uid instead of a dict. It tests that the value is
// a whole number, not that such an item exists.
std::string quick_refusal(const DayCycle& shop, const Value& uid) {
    if (shop.is_away()) return "回店后再操作吧。";
    return uid.is_whole() ? "" : "请选择操作对象。";
}

std::string quick_harvest(DayCycle& shop, const Value& crop) {
    if (std::string refusal = quick_refusal(shop, crop); !refusal.empty()) return refusal;
    return tell(shop, ShopQuickActions::harvest(shop.state, crop.whole()));
}

// Differs from quick_harvest() just in the final true, which is what asks for the crop to be
// uprooted.
std::string uproot_crop(DayCycle& shop, const Value& crop) {
    if (std::string refusal = quick_refusal(shop, crop); !refusal.empty()) return refusal;
    return tell(shop, ShopQuickActions::harvest(shop.state, crop.whole(), true));
}

// Here the uid is that of the soil, not of one crop.
std::string harvest_mature(DayCycle& shop, const Value& soil) {
    if (std::string refusal = quick_refusal(shop, soil); !refusal.empty()) return refusal;
    return tell(shop, ShopQuickActions::harvest_mature(shop.state, soil.whole()));
}

std::string quick_butcher(DayCycle& shop, const Value& animal) {
    if (std::string refusal = quick_refusal(shop, animal); !refusal.empty()) return refusal;
    return tell(shop, ShopQuickActions::butcher(shop.state, animal.whole()));
}

// The choice holds the crop's uid and the destination as text. Farming::harvest() does the rest,
// and its "" for success is passed on unchanged.
std::string harvest_crop(DayCycle& shop, const Value& choice) {
    if (shop.is_away()) return "回店后再收割吧。";
    const Value &crop = choice["crop"], &destination = choice["destination"];
    if (!crop.is_whole() || !destination.is_text()) return "请选择作物和收获位置。";
    return shop.farming.harvest(crop.whole(), destination);
}

// Needs two uids, of the tool and of the crop; their form is checked here and the rest is left to
// ToolActions.
std::string reap_crop(DayCycle& shop, const Value& choice) {
    if (shop.is_away()) return "回店后再收割吧。";
    const Value &sickle = choice["tool"], &crop = choice["crop"];
    if (!sickle.is_whole() || !crop.is_whole()) return "请选择镰刀和作物。";
    return ToolActions::reap(shop.state, sickle.whole(), crop.whole());
}

// Checks both uids at once, so that cut_meat() and butcher() can read them with whole() right
// away.
std::string knife_refusal(const DayCycle& shop, const Value& choice) {
    if (shop.is_away()) return "回店后再分肉吧。";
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

// Ties the name of an action to its function. All have the same signature, but the value they
// expect differs: a plan, a bare uid or a dict of choices. A new action needs a row here, and its
// function must check the form of its value itself.
constexpr ExploreAction ACTIONS[] = {
    {"bulk_fertilize", bulk_fertilize},
    {"bulk_water", bulk_water},
    {"incubation_start", incubation_start},
    {"incubation_collect", incubation_collect},
    {"recover_rat", recover_rat},
    {"quick_harvest", quick_harvest},
    {"uproot_crop", uproot_crop},
    {"harvest_mature", harvest_mature},
    {"quick_butcher", quick_butcher},
    {"harvest_crop", harvest_crop},
    {"reap_crop", reap_crop},
    {"cut_meat", cut_meat},
    {"butcher", butcher},
};

}  // namespace

// The span copies nothing and views the array above, which lasts as long as the program. A const
// at namespace scope is private to its file unless an extern declaration comes first, so the
// header that declares this must stay included.
const std::span<const ExploreAction> FARM_ACTIONS = ACTIONS;
