#include "screens/combat/player_status_ui.h"

#include "screens/combat/outfit.h"
#include "screens/combat/production_guide.h"
#include "screens/day/main.h"
#include "screens/fishing/rod_manager.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"

Column& PlayerStatusUi::page(ShopFront& front, Tab open_tab, bool turns) {
    static constexpr float HEIGHT = 776;
    const PopupShape shape{.width = 440,
                           .least_height = turns ? HEIGHT : 0,
                           .greatest_height = HEIGHT,
                           .top = FloatingFrame::TOP,
                           .talk = PopupShape::Talk::hushed};
    static constexpr struct {
        Tab tab;
        const char *caption, *name;
    } TABS[] = {{Tab::status, "状态", "PlayerTab_status"},
                {Tab::equipment, "装备", "PlayerTab_equipment"},
                {Tab::guide, "种植与养殖", "PlayerTab_guide"}};
    Column& page = front.open_popup(shape, "状态与装备");
    auto& row = front.popup.fixed_header().add<Row>(8.f);
    for (const auto& [tab, caption, name] : TABS) {
        const bool is_open = tab == open_tab;
        ShopMenuStyle::add_action(
            row, (is_open ? "✓ " : "") + std::string(caption), name, [&front, tab] { open(front, tab); },
            is_open);
    }
    return page;
}

static void show_status(ShopFront& front) {
    const Main& game = front.game;
    Column& page = PlayerStatusUi::page(front, PlayerStatusUi::Tab::status);
    Outfit::show_condition(page, game.cycle, "休息恢复体力，受伤仍需治疗。", [&front](Int bandage) {
        if (front.act("medicine", bandage)) front.toast("伤口已包扎。");
    });
    front.label(page, "当前装备 · 点击槽位调整").style->color = ShopMenuStyle::GOLD;
    Outfit::show_slots(page, game.state, Outfit::NONE,
                       [&front](Int slot) { PlayerStatusUi::select_slot(front, slot); });
    front.answer(
        "在家整理装备", "StatusEquip", [&front] { open(front, PlayerStatusUi::Tab::equipment); }, true);
    front.answer("鱼竿", "StatusFishingRod", [&front] { PlayerStatusUi::choose_rod(front); });
    front.popup.refresh = [&front, shown = game.state.items()] {
        if (!(front.game.state.items() == shown)) show_status(front);
    };
}

void PlayerStatusUi::choose_rod(ShopFront& front) {
    RodManager::open(front.game, [&front] { open(front, Tab::equipment); });
}

void PlayerStatusUi::open(ShopFront& front, Tab tab) {
    if (front.scene_busy()) return;
    if (tab == Tab::status) show_status(front);
    if (tab == Tab::equipment) select_slot(front, 0);
    if (tab == Tab::guide) ProductionGuide::open(front);
}
