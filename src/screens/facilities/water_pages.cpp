#include "screens/facilities/water_pages.h"

#include "base/text.h"
#include "rules/expedition/survival.h"
#include "rules/facilities/batch_bottling.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trade/trading.h"
#include "screens/day/main.h"
#include "screens/facilities/facility_panels.h"
#include "screens/facilities/thing_page.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_quick_actions_view.h"

using FacilityButtonStyle::Role;
using LivingResources::capacity;
using LivingResources::liters;
using LivingResources::volume;

static std::string name_of(const Value& vessel) {
    return format_text("%s #%d", LivingResources::display_name(vessel), vessel["uid"]);
}

// Which vessel, where it stands, and how full it is.
static std::string describe(const GameState& state, const Value& vessel) {
    return format_text("%s\n%s · %s / %s", name_of(vessel), state.inventory_name(vessel["inventory"]),
                       liters(volume(vessel)), liters(capacity(vessel)));
}

static bool is_out_of_reach(ShopFront& front, Int vessel) {
    const GameState& state = front.game.state;
    const bool is_at_factory =
        StorageRules::is_factory(state.inventory_kind(state.item(vessel)["inventory"]));
    if (is_at_factory) front.toast("厂库和包裹中的物资需先调度到小卖部。");
    return is_at_factory;
}

// Pouring

static void open_pour(ShopFront& front, Int source_uid, Int target_uid) {
    const GameState& state = front.game.state;
    const Value source = state.item(source_uid), target = state.item(target_uid);
    if (source.is_nothing() || target.is_nothing()) return WaterPages::open(front, source_uid);
    if (is_out_of_reach(front, source_uid) || is_out_of_reach(front, target_uid)) return;
    const auto show = [target_uid](ShopFront& view, Int uid) { open_pour(view, uid, target_uid); };
    Column& page = ThingPage::open(front, source_uid, "倒水", show);
    front.label(page, "来源：" + describe(state, source), 16, "PourSourceInfo");
    front.label(page, "目标：" + describe(state, target), 16, "PourTargetInfo");
    if (volume(target) > 0 && LivingResources::dirty(source) != LivingResources::dirty(target))
        front.label(page, "净水混进污水，整瓶都算污水。", 15, "PourSpoils");

    constexpr Int ALL = 6000;
    const Int room = capacity(target) - volume(target), most = std::min(volume(source), room);
    for (const Int ml : {Int{250}, Int{500}, ALL}) {
        std::string caption = "倒入 " + liters(ml);
        if (ml == ALL) caption = (most < room ? "全部倒入 · " : "倒满 · ") + liters(most);
        const Dict choice{{"source", source_uid}, {"target", target_uid}, {"amount", ml}};
        auto& button = ShopQuickActionsView::button(
            front, page, caption, format_text("PourConfirm%d", ml), [&front, source_uid, choice] {
                if (ShopQuickActionsView::run(front, "pour_water", choice))
                    WaterPages::open(front, source_uid);
            });
        if (most <= 0)
            button.set_enabled(false, "水源为空或目标已满。");
        else if (most < ml && ml != ALL)
            button.set_enabled(false, "没有这么多水，或装不下这么多。");
    }
    ThingPage::lead_back(front, "返回", [&front, source_uid] { WaterPages::open(front, source_uid); });
}

static bool can_pour(const GameState& state, const Value& vessel) {
    return vessel["quantity"].whole() == 1 && ShopQuickActions::accessible(state, vessel["uid"].whole()) &&
           !ShopQuickActions::is_protected(vessel);
}

static void add_targets(ShopFront& front, Control& page, const Value& source) {
    const GameState& state = front.game.state;
    if (!can_pour(state, source) || volume(source) <= 0) return;
    for (const auto& [key, vessel] : state.items().dict()) {
        const bool has_room = LivingResources::vessel(vessel) && volume(vessel) < capacity(vessel);
        const Int from = source["uid"].whole(), to = key.whole();
        if (from == to || !has_room || !can_pour(state, vessel)) continue;
        ShopQuickActionsView::button(front, page, "倒入 " + describe(state, vessel),
                                     format_text("PourTarget%d", to),
                                     [&front, from, to] { open_pour(front, from, to); });
    }
}

// Bottling

static void open_bottling(ShopFront& front, Int source) {
    const GameState& state = front.game.state;
    const Dict plan = BatchBottling::preview(state, source);
    Column& page = ThingPage::open(front, source, "一键装瓶", open_bottling);
    const auto back = [&front, source] { WaterPages::open(front, source); };
    if (const std::string error = plan["error"]; !error.empty()) {
        front.label(page, error);
        return ThingPage::lead_back(front, "返回", back);
    }
    front.label(page,
                format_text("向%d个容器装入 %s%s\n水源剩余 %s", plan["moves"].size(),
                            liters(plan["water_ml"].whole()), plan["dirty"].flag() ? "污水" : "净水",
                            liters(plan["remaining_ml"].whole())),
                18, "BottlingSummary");
    front.label(page, "优先装大容器；不动留用品，不混合不同水质。", 15);
    for (const Value& move : plan["moves"].list())
        front.label(page, format_text("%s · %s\n%s → %s", name_of(state.item(move["uid"].whole())),
                                      state.inventory_name(move["inventory"]), liters(move["before"].whole()),
                                      liters(move["after"].whole())));
    auto& answers = front.popup.fixed_footer().add<Row>(10.f);
    ShopQuickActionsView::button(front, answers, "取消", "BatchBottleCancel", back).set_enabled(true);
    ShopQuickActionsView::button(
        front, answers, "确认装瓶", "BatchBottleConfirm",
        [&front, source, plan] {
            if (ShopQuickActionsView::run(front, "batch_bottle", plan)) WaterPages::open(front, source);
        },
        Role::primary);
    front.popup.back = back;
}

static void add_bottling(ShopFront& front, Control& page, Int source) {
    std::string obstacle = BatchBottling::preview(front.game.state, source)["error"];
    if (obstacle.empty() && !front.game.trading.basket.empty()) obstacle = "先处理柜台上选好的货，再装瓶吧。";
    auto& button = ShopQuickActionsView::button(front, page, "一键装瓶 · 查看计划", "BatchBottle",
                                                [&front, source] { open_bottling(front, source); });
    if (obstacle.empty()) return;
    button.set_enabled(false, obstacle);
    front.label(page, obstacle, 15, "BottlingObstacle");
}

// The page

static void drink(ShopFront& front, Int vessel) {
    Main& game = front.game;
    if (!front.can_act()) return;
    const std::string refusal = game.cycle.survival().drink(game.state, vessel);
    if (!refusal.empty()) return front.toast(refusal);
    WaterPages::open(front, vessel);
    front.toast(format_text("体力 %d / %d", game.cycle.survival().stamina, Survival::MOST_STAMINA));
}

void WaterPages::open(ShopFront& front, Int uid) {
    const GameState& state = front.game.state;
    const Value vessel = state.item(uid);
    if (vessel.is_nothing() || is_out_of_reach(front, uid)) return;
    Column& page = ThingPage::open(front, uid, "用水", open);
    front.label(
        page,
        format_text("%s · %s\n水量 %s / %s", name_of(vessel), state.inventory_name(vessel["inventory"]),
                    liters(volume(vessel)), liters(capacity(vessel))),
        16, "WaterInfo");
    if (!LivingResources::dirty(vessel)) {
        auto& button = ShopQuickActionsView::button(
            front, page, "饮用 0.25 L", "DrinkWater", [&front, uid] { drink(front, uid); }, Role::primary);
        if (!Survival::can_drink(vessel)) {
            button.set_enabled(false, "没有可饮用的水。");
        } else if (front.game.cycle.survival().stamina >= Survival::MOST_STAMINA) {
            button.set_enabled(false, Survival::NOT_TIRED);
            front.label(page, Survival::NOT_TIRED, 15, "DrinkObstacle");
        }
    }
    add_bottling(front, page, uid);
    add_targets(front, page, vessel);
    ThingPage::lead_back(front, "返回", [&front, uid] { FacilityPanels::open_item(front, uid); });
}
