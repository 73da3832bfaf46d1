#include "screens/facilities/water_pit_page.h"

#include "base/text.h"
#include "rules/facilities/water_pit.h"
#include "rules/guide/item_introductions.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "screens/day/main.h"
#include "screens/facilities/device_card.h"
#include "screens/kit/facility_button_style.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_quick_actions_view.h"

using LivingResources::liters;

static const std::string& name() { return ItemCatalog::name_of("water_pit"); }

// The next level

static std::string refit_text(const GameState& state, const Value& barrel, const Value& next) {
    std::vector<std::string> materials;
    const Dict needed = WaterPit::materials(barrel);
    for (const auto& [kind, count] : needed.dict())
        materials.push_back(format_text("%s×%d", ItemCatalog::name_of(std::string(kind.text())), count));
    return format_text("每日 %s → %s · 容量 %s → %s\n材料：%s", liters(WaterPit::daily(state, barrel)),
                       liters(WaterPit::daily(state, next)), liters(WaterPit::capacity(barrel)),
                       liters(WaterPit::capacity(next)), joined(materials, "、"));
}

static void open_refit(ShopFront& front, Int uid) {
    const GameState& state = front.game.state;
    const Value barrel = state.item(uid);
    Column& page = front.open_popup(ShopQuickActionsView::CARE, name() + " · 管理");
    if (WaterPit::materials(barrel).empty()) {
        front.label(page, "已经改装到最高级了。");
    } else {
        Value next = barrel;
        next.edit()["state"]["facility_level"] = FacilityUpgrade::level(barrel) + 1;
        front.label(page, refit_text(state, barrel, next), 16, "CollectorRefit");
        if (WaterPit::daily(state, next) == WaterPit::daily(state, barrel))
            front.label(page, "职业保底每日 2 L；本次改装主要增加容量。", 15, "CollectorProfessionMinimum");
        ShopQuickActionsView::button(front, page, "改装集水桶", "CollectorUpgrade", [&front, uid] {
            if (ShopQuickActionsView::run(front, "collector_upgrade", uid)) WaterPitPage::open(front, uid);
        });
    }
    FacilityButtonStyle::apply(front.button(front.popup.fixed_footer(), "返回", "ContainerManagementBack",
                                            [&front, uid] { WaterPitPage::open(front, uid); }));
}

// The page

static std::string contents(const Value& barrel) {
    return format_text("污水 %s / %s · Lv.%d", liters(WaterPit::held(barrel)),
                       liters(WaterPit::capacity(barrel)), FacilityUpgrade::level(barrel));
}

static void add_tap(ShopFront& front, Control& page, Int barrel) {
    auto& card = FacilityPanels::device(page, "water_pit", "把空瓶或水桶拖过来取水");
    card.facility = barrel;
    card.check_drop = [&front, barrel](const Value& payload) {
        const GameState& state = front.game.state;
        const Int vessel = payload["uid"].whole();
        return front.can_act() && payload["type"] == "shop_item" &&
               state.item(vessel)["inventory"] == payload["source"] &&
               WaterPit::error(state, barrel, vessel).empty();
    };
    card.accept_drop = [&front, barrel](const Value& payload) {
        front.toast(front.windows.take_pit_drag(payload, barrel).value_or(""));
    };
}

void WaterPitPage::open(ShopFront& front, Int uid) {
    const GameState& state = front.game.state;
    if (!state.has_item(uid)) return;
    Column& page = front.open_popup({.width = 350}, name());
    front.popup.tie_to(uid);
    front.label(page, ItemIntroductions::of("water_pit"));
    auto& held = front.label(page, "", 18, "CollectorWater");
    add_tap(front, page, uid);
    front.label(page, format_text("每天自动收集 %s，满桶暂停。\n污水可浇地，过滤后才能饮用、做饭。",
                                  liters(WaterPit::daily(state, state.item(uid)))));
    if (WaterPit::lives_by_water(state)) front.label(page, "职业保底每日 2 L；升级后的日产量取较高值。", 15);
    FacilityButtonStyle::apply(front.button(front.popup.fixed_footer(), "管理", "DeviceManage",
                                            [&front, uid] { open_refit(front, uid); }));

    front.popup.refresh = [&front, &state, &held, uid] {
        if (!state.has_item(uid)) return front.close_popup();
        held.set_text(contents(state.item(uid)));
    };
    front.popup.refresh();
}
