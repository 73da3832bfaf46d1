#include "screens/shop/shop_organizing.h"

#include "base/text.h"
#include "engine/scene.h"
#include "rules/fishing/fishing_aquarium.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/shop/storage_actions.h"
#include "screens/day/main.h"
#include "screens/facilities/recycling_view.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_bulk_ui.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_trade.h"

static constexpr PopupShape SHAPE{
    .least_height = 220, .greatest_height = 700, .talk = PopupShape::Talk::hushed};

// On a thread, since a full shop takes a while.
static void organize(ShopFront& front, const std::string& inventory, const std::string& done) {
    front.game.background.finish();
    if (front.counter.in_the_way() || !front.can_act()) return;
    front.close_popup(false);
    const auto tell = [&front, done](const std::string& refusal) {
        front.toast(refusal.empty() ? done : refusal);
    };
    if (!front.game.background.start(StorageActions::organizing(inventory), tell))
        tell("无法启动保存，请重试。");
}

void ShopOrganizing::organize_shop(ShopFront& front) {
    if (!front.can_act() || Scene::get().dragging()) return;
    Column& page = front.open_popup(SHAPE, "整理店铺");
    front.label(page, "选择这次怎样整理。", 18);
    front.button(page, "仅整理地面 · 不往箱里放", "OrganizeFloorOnly",
                 [&front] { organize(front, "shop", "地面已整理，箱内物品保持原位。"); });
    front.button(page, "自动收纳 · 分类入箱后整理", "OrganizeAndStore",
                 [&front] { organize(front, "", "物资已收纳，同类物品已合并。"); });
    front.button(page, "多选转移物资", "OpenBulkTransfer", [&front] { ShopBulkUi::open(front); });
    front.button(page, "回收闲置设施", "OpenFacilityRecycling", [&front] { ShopBulkUi::recycle(front); });
}

// Newborns have a place of their own, the basket at the lake can't be opened from home, and parcels go to the
// factories.
static bool takes_from_shop(const Value& inventory) {
    const std::string kind(inventory["kind"].text());
    return !is_one_of(kind, {"nursery", "fishing_catch"}) && !StorageRules::is_factory(kind);
}

void ShopOrganizing::open_transfer(ShopFront& front, Int uid) {
    GameState& state = front.game.state;
    const Value item = state.item(uid);
    if (item.is_nothing() || !front.can_act()) return;
    front.counter.hang_up_sign();
    Column& page = front.open_popup(SHAPE, "转移物品");
    front.label(page, ItemCatalog::name_of(item["kind"]) + " · 选择目的地", 18);
    bool fits_somewhere = false;
    for (const auto& [id, inventory] : state.inventories.dict()) {
        const std::string destination(id.text());
        const bool rotated = item["rotated"].flag();
        if (item["inventory"] == destination || !takes_from_shop(inventory) ||
            !FishingAquarium::grid_error(front.game.cycle, destination).empty())
            continue;
        const Cell cell = state.first_space(item["kind"], destination, rotated, uid, item["state"]);
        if (cell == GameState::NO_CELL) continue;
        fits_somewhere = true;
        const std::string name = state.inventory_name(destination);
        front.button(page, name, [=, &front, &state] {
            if (!front.can_act()) return;
            const std::string refusal = state.move_item(uid, destination, cell, rotated);
            front.close_popup(false);
            front.windows.drag_finished(refusal);
            if (refusal.empty()) front.toast("已移到：" + name);
        });
    }
    if (!fits_somewhere) front.label(page, "别处都放不下它。");
}
