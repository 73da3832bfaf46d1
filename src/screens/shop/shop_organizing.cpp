#include "screens/shop/shop_organizing.h"

#include "engine/scene.h"
#include "rules/items/item_catalog.h"
#include "rules/shop/storage_actions.h"
#include "screens/day/main.h"
#include "screens/day/rest_transition.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/counter_button.h"
#include "screens/shop/shop_bulk_ui.h"
#include "screens/shop/shop_front.h"

ShopOrganizing::ShopOrganizing(ShopFront& front)
    : Node("ShopOrganizing"), _front(front), _bulk_ui(add<ShopBulkUi>(front)) {
    _button = &front.canvas.add<CounterButton>("一键整理", "OrganizeShop", [this] { organize_shop(); });
    _button->join(RestTransition::NOT_AT_NIGHT);
    _button->place({394, 314, 72, 26});
}

void ShopOrganizing::refresh() {
    const Main& game = _front.game;
    _button->set_enabled(game.can_act() && !game.cycle.is_away());
}

void ShopOrganizing::organize_shop() {
    if (!_front.can_act() || Scene::get().dragging()) return;
    Column& page = _front.open_popup(PopupMode::organize, "整理店铺");
    _front.label(page, "选择这次怎样整理。", 18);
    _front.button(page, "仅整理地面 · 不往箱里放", "OrganizeFloorOnly",
                  [this] { _organize("shop", "地面已整理，箱内物品保持原位。"); });
    _front.button(page, "自动收纳 · 分类入箱后整理", "OrganizeAndStore",
                  [this] { _organize("", "物资已收纳，同类物品已合并。"); });
    _front.button(page, "多选转移物资", "OpenBulkTransfer", [this] { open_bulk_transfer(); });
}

void ShopOrganizing::_organize(const std::string& inventory, const std::string& done) {
    Main& game = _front.game;
    if (!_front.perform(
            [&] { return StorageActions::organize_shop(game.cycle, game.save_store, inventory); }))
        return;
    _front.close_popup(false);
    _front.toast(done);
}

void ShopOrganizing::open_bulk_transfer(const std::string& inventory) {
    if (_front.can_act()) _bulk_ui.open(inventory);
}

void ShopOrganizing::open_transfer(Int uid) {
    GameState& state = _front.game.state;
    const Value item = state.item(uid);
    if (item.is_nothing() || !_front.can_act()) return;
    Column& page = _front.open_popup(PopupMode::transfer, "转移物品");
    _front.label(page, ItemCatalog::get_definition(item["kind"]).name + " · 选择目的地", 18);
    bool fits_somewhere = false;
    for (const auto& [id, inventory] : state.inventories.dict()) {
        const std::string destination(id.text());
        const bool rotated = item["rotated"].flag();
        if (item["inventory"] == destination || inventory["kind"] == "nursery") continue;
        const Cell cell = state.first_space(item["kind"], destination, rotated, uid, item["state"]);
        if (cell == GameState::NO_CELL) continue;
        fits_somewhere = true;
        _front.button(page, state.inventory_name(destination), [=, this, &state] {
            if (!_front.can_act()) return;
            const std::string refusal = state.move_item(uid, destination, cell, rotated);
            _front.close_popup(false);
            _front.windows.drag_finished(refusal);
        });
    }
    if (!fits_somewhere) _front.label(page, "别处都放不下它。");
}
