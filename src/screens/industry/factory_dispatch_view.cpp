/*
 * Builds the page on which goods are sent between the factory's warehouse and the shop: two grids
 * over one shared draft, the buttons between them and a summary. Drags and the transfer buttons
 * change only the draft, and then `_show` redraws the grids from it and asks the rules for a fresh
 * quote against the real state. `_confirm` sends that quote, so the page keeps to one order:
 * change the draft, call `_show`, then send. Compacting and upgrading go straight to the park
 * instead.
 */
#include "screens/industry/factory_dispatch_view.h"

#include <algorithm>

#include "base/text.h"
#include "rules/industry/factory_parcels.h"
#include "rules/industry/industrial_park.h"
#include "rules/industry/park_actions.h"
#include "rules/industry/salvage_box.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "screens/day/main.h"
#include "screens/facilities/facility_panels.h"
#include "screens/industry/industrial_park_ui.h"
#include "screens/kit/customer_goods_scroll.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"

using namespace ShopMenuStyle;
using IndustrialPark::WAREHOUSE;

static const std::string SHOP = "shop";
static constexpr float LEAST_CELL = 24, LEAST_VIEW = 80;
static constexpr Color PLANNED{1, 1, 1, 0.58f}, CHOSEN{1, 0.7f, 0.25f, 1};
static constexpr const char* NOT_FOR_DISPATCH = "此物品不参与调度";
static constexpr char ALL_PLANNED[] = "已预选%d件，确认发货后次日送达";

// A side

FactoryDispatchGrid::FactoryDispatchGrid(DispatchDraft& draft, std::string inventory)
    : _draft(draft), _inventory(std::move(inventory)) {}

float FactoryDispatchGrid::content_width() const { return LEAST_CELL * static_cast<float>(dimensions().x); }
// Keeps the cells square: 10 by 6 cells at a width of 240 are 144 high.
float FactoryDispatchGrid::content_height(float width) const {
    return width * static_cast<float>(dimensions().y) / static_cast<float>(dimensions().x);
}

// While several are being chosen `lets_go` is off, and an empty payload comes back, so a touch
// can't start a drag.
Value FactoryDispatchGrid::drag_payload(Point from) {
    Value payload = lets_go ? IllustratedGrid::drag_payload(from) : Value();
    if (!_draft.can_move(payload["uid"].whole())) return {};
    // The type marks the payload as one of this page's; `judge` turns others away.
    payload.edit()["type"] = "factory_dispatch";
    return payload;
}

IllustratedGrid::Judgement FactoryDispatchGrid::judge(Cell pointed, const Value& payload) const {
    if (payload["type"] != "factory_dispatch") return {};
    const Cell cell = drop_cell(pointed, payload);
    const bool fits = _draft.drop_error(payload, _inventory, cell).empty();
    return {area(cell, ItemCatalog::item_footprint(_draft.world.item(payload["uid"].whole()))), fits, fits};
}

void FactoryDispatchGrid::drop(Point at, const Value& payload) {
    invalidate_drag_preview();
    const Cell cell = drop_cell(cell_at(at), payload);
    // The cell is worked out now, while the grid still stands as he saw it; the signal comes
    // later, since its handler reopens both grids, this one among them.
    later([this, payload, cell] { dropped(payload, _inventory, cell); });
}

// The page

FactoryDispatchView::FactoryDispatchView(IndustrialParkUi& park)
    : Column(8.f, "FactoryDispatchView"), _park(park), _draft(park.front.game.state) {
    down = Fit::expand();
    _add_tools();
    _warehouse = &_add_grid(WAREHOUSE, "WarehouseGrid");
    _add_transfers();
    _summary = &park.front.label(*this, "", 16, "DispatchSummary");
    _shop = &_add_grid(SHOP, "DispatchShopGrid");
    _add_footer();
    // Last, as it fills in the grids, buttons and summary made above.
    _show();
}

void FactoryDispatchView::_add_tools() {
    const GameState& state = _park.front.game.state;
    const Cell size = IndustrialPark::capacity(state);
    Row& tools = _park.tools();
    // Size and parcel count are read once, when the page is built; `_show` doesn't renew them.
    tools.add<Label>(format_text("厂库%d×%d", size.x, size.y), "WarehouseSize").down = Fit::center();
    _park.buttons(tools, {{"订购", "OpenOrders", [this] { _park.orders(); }},
                          {format_text("包裹%d", FactoryParcels::all(state).size()), "OpenParcels",
                           [this] { _park.parcel_page(); }},
                          {"扩容", "UpgradeWarehouse", [this] { _upgrade(); }}});
}

FactoryDispatchGrid& FactoryDispatchView::_add_grid(const std::string& inventory, const std::string& name) {
    auto& view = add<CustomerGoodsScroll>();
    view.set_axes(ScrollArea::Axis::no_bar, ScrollArea::Axis::fixed);
    view.down = Fit::expand();
    view.set_least_size({0, LEAST_VIEW});
    auto& grid = view.add<FactoryDispatchGrid>(_draft, inventory);
    grid.name = name;
    grid.down = Fit::begin();
    on(grid.cell_selected, [this, inventory](Cell cell) { _tapped(inventory, cell); });
    on(grid.dropped,
       [this](const Value& carried, const std::string& to, Cell cell) { _dropped(carried, to, cell); });
    return grid;
}

void FactoryDispatchView::_add_transfers() {
    // The two empty captions are filled by `_show`, as they depend on whether he is choosing. The
    // indices below follow the order of this list.
    const std::vector<Button*> buttons =
        _park.buttons(*this, {{"", "DispatchToShop", [this] { _transfer(WAREHOUSE, SHOP); }},
                              {"", "DispatchToWarehouse", [this] { _transfer(SHOP, WAREHOUSE); }},
                              {"确认发货", "DispatchSend", [this] { _confirm(); }, true}});
    _to_shop = buttons[0];
    _to_warehouse = buttons[1];
    _send = buttons[2];
}

void FactoryDispatchView::_add_footer() {
    const std::vector<Button*> buttons =
        _park.answers({{"整理", "DispatchCompact", [this] { _compact(); }},
                       {"", "DispatchChoose", [this] { _toggle_choosing(); }},
                       {"重置", "DispatchReset", [this] { _reset(); }},
                       {"返回", "DispatchBack", [this] { _park.home(); }}});
    _choose = buttons[1];
    buttons[2]->tooltip = "撤回尚未发货的预选物资";
    buttons[3]->tooltip = "返回工厂管理";
}

// What lies there may have been sold or used up meanwhile.
void FactoryDispatchView::refresh() {
    // The same moves are quoted again on the present state; only a different answer redraws the
    // page.
    if (!(_quote == IndustrialPark::dispatch_preview(_park.front.game.state, _quote["moves"]))) _show();
}

void FactoryDispatchView::_show_grid(FactoryDispatchGrid& grid) {
    const std::string inventory = &grid == _warehouse ? WAREHOUSE : SHOP;
    GameState& world = _draft.world;
    grid.lets_go = !_chooses;
    // The grid shows the draft's world, so things moved by the plan already lie on their new side.
    grid.open_inventory(world, inventory, this);
    grid.measure_again();
    for (const Value& item : grid.entries()) {
        const Int uid = item["uid"].whole();
        const bool is_chosen = std::ranges::find(_chosen, uid) != _chosen.end();
        // A thing both chosen and planned shows as chosen.
        grid.set_item_tint(uid, is_chosen ? CHOSEN : _draft.is_planned(uid) ? PLANNED : Color::WHITE);
    }
}

// Needed after each change to the draft or the choice: without it the captions, the tints and the
// quote that `_confirm` sends would be out of date.
void FactoryDispatchView::_show() {
    const GameState& state = _park.front.game.state;
    const List moves = _draft.moves();
    _revision += 1;
    _quote = IndustrialPark::dispatch_preview(state, moves);
    _show_grid(*_warehouse);
    _show_grid(*_shop);
    _to_shop->set_caption(_chooses ? "选中到店" : "预选到店");
    _to_warehouse->set_caption(_chooses ? "选中到厂" : "预选到厂");
    _choose->set_caption(_chooses ? format_text("多选 %d", std::ssize(_chosen)) : "多选");
    // An empty plan isn't shown as an error, though the send button stays off.
    const std::string error = moves.empty() ? "" : _quote["error"].text();
    Int count = 0;
    // Units are counted, not stacks: stacks of 3 and 5 make 8.
    for (const Value& item : _quote["items"].list()) count += item["quantity"].whole();
    _summary->set_text(!error.empty()       ? error
                       : count == 0         ? "拖动或预选物资，确认后次日送达"
                       : _draft.joins_any() ? format_text("尚未发货%d件 · 次日合并入库", count)
                                            : format_text("尚未发货%d件 · 确认后明天送达", count));
    _summary->style->color = !error.empty() ? WARNING : count > 0 ? GOLD : MUTED;
    _send->set_enabled(!moves.empty() && error.empty(), error);
}

// What the player does with things

void FactoryDispatchView::drag_finished(const std::string& error) {
    if (!error.empty()) _park.front.toast(error);
}

std::string FactoryDispatchView::move_error(const std::string& /*inventory*/) const {
    return _park.front.game.can_act() ? "" : "请先处理存档提示。";
}

void FactoryDispatchView::_dropped(const Value& carried, const std::string& inventory, Cell cell) {
    // The drop was only reported later, so the draft may have changed since `judge` allowed it;
    // all is asked again before it is laid down.
    std::string error = move_error(inventory);
    if (error.empty()) error = _draft.drop_error(carried, inventory, cell);
    if (!error.empty()) return _park.front.toast(error);
    _draft.drop(carried["uid"].whole(), inventory, cell);
    _show();
}

void FactoryDispatchView::_tapped(const std::string& inventory, Cell cell) {
    ShopFront& front = _park.front;
    const Int uid = _draft.world.item_at(inventory, cell);
    const Value item = _draft.world.item(uid);
    if (_chooses) {
        if (!_draft.can_move(uid)) return front.toast(NOT_FOR_DISPATCH);
        // A second tap takes the choice back: nothing erased means that it wasn't chosen yet.
        if (std::erase(_chosen, uid) == 0) _chosen.push_back(uid);
        return _show();
    }
    if (uid == 0) return;
    if (item["kind"] != SalvageBox::KIND)
        return front.toast(format_text("%s ×%d", LivingResources::display_name(item), item["quantity"]) +
                           (_draft.can_move(uid) ? "" : std::string(" · ") + NOT_FOR_DISPATCH));
    // A box is opened only with nothing planned, as the plan rests on a copy of the goods taken
    // before.
    if (!_draft.moves().empty()) return front.toast("请先确认发货或重置预览，再打开盲盒。");
    FacilityPanels::open_item(front, uid);
}

void FactoryDispatchView::_transfer(const std::string& source, const std::string& target) {
    if (const std::string error = move_error(target); !error.empty()) return _park.front.toast(error);
    _chooses ? _transfer_chosen(source, target) : _transfer_all(source, target);
}

// Weapons and tools stay where they are at hand, unless he carries them over himself.
void FactoryDispatchView::_transfer_all(const std::string& source, const std::string& target) {
    // Counts units, not stacks, that found a place. `fit` also brings back what was planned the
    // other way, so 5 units may have fitted and yet no move is left; the message then says that
    // they are back in their old place.
    Int fitted = 0;
    for (const Value& item : _draft.world.contents(source)) {
        const std::string& category = ItemCatalog::get_definition(item["kind"]).category;
        const Int uid = item["uid"].whole();
        if (is_one_of(category, {"weapon", "ammo", "equipment", "tool", "armor"}) || !_draft.can_move(uid))
            continue;
        fitted += _draft.fit(uid, target) ? item["quantity"].whole() : 0;
    }
    _show();
    const bool is_planned = !_draft.moves().empty();
    _park.front.toast(fitted > 0 && is_planned ? format_text(ALL_PLANNED, fitted)
                      : fitted > 0             ? "预选物资已放回原处"
                      : is_planned             ? "已有待发货物资，请确认或重置"
                                               : "没有可搬物资或空间不足");
}

void FactoryDispatchView::_transfer_chosen(const std::string& source, const std::string& target) {
    Int fitted = 0, crowded = 0;
    // What fits leaves the choice within the same pass; what finds no room stays chosen, as does
    // what lies on the other side. With 10 units placed and 4 not, the message names both numbers.
    std::erase_if(_chosen, [&](Int uid) {
        if (!_draft.can_move(uid) || _draft.world.item(uid)["inventory"] != source) return false;
        const bool fits = _draft.fit(uid, target);
        (fits ? fitted : crowded) += _draft.world.item(uid)["quantity"].whole();
        return fits;
    });
    _show();
    _park.front.toast(fitted > 0 && crowded > 0
                          ? format_text("已预选%d件，空间不足%d件；确认发货后次日送达", fitted, crowded)
                      : fitted > 0  ? format_text(ALL_PLANNED, fitted)
                      : crowded > 0 ? format_text("空间不足%d件", crowded)
                                    : "请先点选来源物资");
}

void FactoryDispatchView::_toggle_choosing() {
    _chooses = !_chooses;
    // Both ways of switching begin with nothing chosen.
    _chosen.clear();
    _show();
}

void FactoryDispatchView::_reset() {
    _chosen.clear();
    // Copies the present state anew, so the plan goes and whatever has changed meanwhile comes in.
    _draft.reset(_park.front.game.state);
    _show();
}

// What becomes of it

void FactoryDispatchView::_confirm() {
    // A refused dispatch leaves the draft as it was; `_show` quotes it again on the present state,
    // which brings the summary and the send button up to date.
    if (!_park.run("dispatch", _quote)) return _show();
    _park.warehouse();
    _park.front.toast("已发出，明天送达");
}

void FactoryDispatchView::_compact() {
    // Compacting rearranges the real goods, not the draft, so a plan made on the old layout
    // mustn't be pending.
    if (!_draft.moves().empty()) return _park.front.toast("请先发货或重置预览，再整理厂库。");
    if (!_park.run("compact")) return;
    // Without this the draft would still hold the layout from before.
    _reset();
    _park.front.toast("厂库同类物资已自动堆叠");
}

void FactoryDispatchView::_upgrade() {
    ShopFront& front = _park.front;
    // The quote shown in the question is captured and sent on acceptance. From 10 by 6 to 10 by 8
    // it reads 60 to 80 cells.
    const Dict quote = IndustrialPark::upgrade_preview(front.game.state);
    if (quote["error"] != "") return front.toast(quote["error"]);
    const Cell now = IndustrialPark::capacity(front.game.state), then = quote["size"].cell();
    ExplorationConfirmation::ask(*this,
                                 {.name = "UpgradeDialog",
                                  .title = "厂库扩容",
                                  .text = format_text("%d格 → %d格\n费用 %d · 现金 %d", now.x * now.y,
                                                      then.x * then.y, quote["total"], quote["cash"]),
                                  .accept = format_text("支付 %d", quote["total"]),
                                  .cancel = "取消"},
                                 [&park = _park, quote] {
                                     if (!park.run("upgrade", quote)) return;
                                     park.warehouse();
                                     park.front.toast("厂库已经扩容。");
                                 });
}
