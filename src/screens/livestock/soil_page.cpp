#include "screens/livestock/soil_page.h"

#include "base/text.h"
#include "rules/facilities/tool_actions.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/livestock/farming.h"
#include "screens/day/main.h"
#include "screens/facilities/device_card.h"
#include "screens/facilities/facility_upgrade_page.h"
#include "screens/guide/contextual_guide.h"
#include "screens/livestock/field_care_view.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_quick_actions_view.h"

static std::string water_text(const Value& soil) {
    return format_text("水缸\n%s / %d L", LivingResources::liters(ToolActions::soil_water(soil)),
                       FacilityUpgrade::limit(soil, "soil_water") / 1000);
}

static std::string fertility_text(const Value& soil) {
    return format_text("肥力\n%d / %d", soil["state"]["fertility"], Farming::FULL_FERTILITY);
}

void SoilPage::open(ShopFront& front, Int uid) {
    const GameState& state = front.game.state;
    Column& page = front.open_popup({.width = 300}, ItemCatalog::name_of("soil"));
    front.windows.make_way(uid);
    auto& cards = page.add<Row>(10.f);
    auto& tank = FacilityPanels::device(cards, "water_tank", "");
    auto& bin = FacilityPanels::device(cards, "fertilizer_bin", "");
    FacilityPanels::bind_device(front, tank, uid, "water");
    FacilityPanels::bind_device(front, bin, uid, "fertilizer");

    const auto fill_up = [&front, uid] { ShopBulkUi::water_one_click(front, List{uid}); };
    tank.tooltip = "点击一键补水，优先使用污水，不足再用净水。";
    tank.on(tank.pressed, fill_up);
    bin.on(bin.pressed, [&front, uid] { ShopBulkUi::fertilizer(front, List{uid}); });
    auto& water =
        ShopQuickActionsView::button(front, page, "一键补水 · 优先污水", "SoilWaterOneClick", fill_up);
    auto& growth = front.label(page, "", 16, "SoilGrowthStatus");
    FacilityPanels::add_upgrade(front, uid);

    front.popup.refresh = [&front, &state, &tank, &bin, &water, &growth, uid] {
        const Value& soil = state.item(uid);
        if (soil.is_nothing()) return front.close_popup();
        const bool is_full = ToolActions::soil_water(soil) >= FacilityUpgrade::limit(soil, "soil_water");
        tank.set_text(water_text(soil));
        bin.set_text(fertility_text(soil));
        water.set_enabled(!is_full && front.game.can_act() && !front.game.cycle.is_away());
        growth.set_text(front.game.farming.growth_status(uid));
    };
    front.popup.refresh();
    front.lessons.begin("plant", uid);
}
