#include "screens/trips/supplier_market.h"

#include <algorithm>

#include "base/text.h"
#include "engine/number_field.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/trips/carried.h"
#include "rules/trips/freight_packing.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/vehicles.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/kit/goods_scroll.h"
#include "screens/kit/item_drop_button.h"
#include "screens/kit/thing_tile.h"
#include "screens/trips/freight_cards.h"

static constexpr float WIDTH = 456, CELL = 48, LEAST_LIST = 120;
static constexpr Color PLANNED{1, 1, 1, 0.45f};
static const std::string TRUCK = Vehicles::cargo_id("freight_truck");

// The truck

Value SupplierCargoGrid::drag_payload(Point from) {
    Value payload = IllustratedGrid::drag_payload(from);
    const Int uid = payload["uid"].whole();
    if (!_market._panel.game.state.has_item(uid)) return {};  // not bought yet
    payload.set("type", "freight_cargo");
    return payload;
}

IllustratedGrid::Judgement SupplierCargoGrid::judge(Cell pointed, const Value& payload) const {
    const Cell cell = landing(pointed, payload);
    const Value& item = _market._panel.game.state.item(payload["uid"].whole());
    const Cell shape = item.is_nothing()
                           ? ItemCatalog::footprint(std::string(_market._supplier.kind), false,
                                                    FreightSuppliers::properties(_market._id, current_day()))
                           : ItemCatalog::item_footprint(item);
    const bool fits = _market._plan(payload, cell)["error"].text().empty();
    return {area(cell, shape), fits, fits};
}

void SupplierCargoGrid::drop(Point at, const Value& payload) {
    invalidate_drag_preview();
    const Cell cell = landing(cell_at(at), payload);
    later([this, payload, cell] { _market._put(payload, cell); });
}

// The page

SupplierMarket::SupplierMarket(ExplorationPanel& panel, const FreightSuppliers::Supplier& supplier)
    : LocationCard({.title = "采购 · " + std::string(supplier.name),
                    .name = "SupplierMarket",
                    .width = WIDTH,
                    .height = WINDOW}),
      _panel(panel),
      _supplier(supplier),
      _id(supplier.id) {
    _add_offer();
    auto& list = column().add<GoodsScroll>("SupplierCargoScroll", LEAST_LIST);
    list.down = Fit::expand();
    _cargo = &list.add_grid<SupplierCargoGrid>(*this);
    on(_cargo->cell_selected, [this](Cell cell) {
        const Value& item = _truck.item(_cargo->item_at(cell));
        if (!item.is_nothing())
            _say(format_text("%s ×%d", LivingResources::display_name(item), item["quantity"]));
    });
    _add_footer();
    _refresh();
    _say(panel.said());  // what the way here has cost him
}

void SupplierMarket::_add_offer() {
    const std::string kind(_supplier.kind);
    text(column(),
         format_text("路况：%s · 采购后可继续出行",
                     FreightTrade::level_of(FreightSuppliers::as_call(_supplier)).risk),
         15, "SupplyRisk");
    _stock = &text(column(), "", 16, "SupplyStock");
    auto& row = column().add<Row>(10.f);
    _goods = &row.add<ItemDropButton>("", "SupplyGoods");
    ExpeditionTheme::tile(*_goods);
    _goods->set_least_size({100, 64});
    ThingTile::set_icon(*_goods, ShopArt::texture(kind), {84, 48});
    _goods->drag_texture = ShopArt::texture(kind);
    on_later(_goods->pressed, [this] { _choose(_amount + 1); });
    auto& facts = row.add<Column>(6.f);
    facts.fill_row();
    text(facts, format_text("%s · 选择数量或拖入货箱", ItemCatalog::name_of(kind)), 15);
    _wanted = &facts.add<NumberField>(0, 0, "SupplyQuantity");
    _wanted->set_unit("件");
    on(_wanted->changed, [this](Int amount) { _choose(amount); });
    text(column(), Carried::inventory_name(_panel.game.state, TRUCK), 16);
}

void SupplierMarket::_add_footer() {
    _sum = &text(column(), "", 16, "FreightLoadingSummary");
    _notice = &text(column(), "", 15, "SupplyNotice");
    _notice->style->color = ExpeditionTheme::GOLD;
    _notice->set_least_size({0, 22});
    _buy_button = &action(column(), "", "SupplyBuy", [this] { _buy(); }, true);
    auto& row = column().add<Row>(8.f);
    action(row, "返回大地图", "SupplyMap", [this] { back(); }).across = Fit::expand();
    action(row, "带货回家", "SupplyReturn", [&panel = _panel] { FreightCards::go_home(panel); }).across =
        Fit::expand();
}

// What he sees

void SupplierMarket::_refresh() {
    const GameState& state = _panel.game.state;
    const Int stock = FreightSuppliers::stock(state, _id);
    _amount = std::min(_amount, stock);
    _wanted->set_range(0, stock);
    if (_wanted->value() != _amount) _wanted->set_value(_amount);
    _goods->payload = stock == 0 ? Dict()
                                 : Dict{{"type", "supplier_goods"},
                                        {"supplier", _id},
                                        {"amount", std::max<Int>(1, _amount)},
                                        {"kind", _supplier.kind}};
    _goods->set_enabled(stock > 0, "今天已经售罄。");
    _stock->set_text(format_text("%s · 库存%d · 日产%d / 上限%d\n单价%d · 现金%d",
                                 ItemCatalog::name_of(std::string(_supplier.kind)), stock, _supplier.daily,
                                 _supplier.cap, FreightSuppliers::price(_id, state.day), state.cash));
    _quote = FreightSuppliers::buy_preview(_panel.game.cycle, _id, _amount, _first);
    const std::string error = _quote["error"];
    _sum->set_text(_amount == 0 ? "选择数量或拖入货箱，再确认采购。"
                   : error.empty()
                       ? format_text("待购%d件 · 支付%d · 确认后扣款装车", _amount, _quote["total"])
                       : error);
    _buy_button->set_caption(_amount > 0 ? format_text("确认采购%d件 · 支付%d", _amount, _quote["total"])
                                         : "选择采购数量");
    _buy_button->set_enabled(error.empty() && _panel.game.can_act(), error);
    _show_cargo();
}

void SupplierMarket::_show_cargo() {
    GameState truck = _panel.game.state;
    const Int first_planned = truck.next_uid;
    for (const Value& cell : _quote["placements"].list())
        truck.add_item(std::string(_supplier.kind), TRUCK, cell.cell(), 1,
                       FreightSuppliers::properties(_id, truck.day));
    _truck.take_over(truck);
    _truck.day = truck.day;
    _cargo->open_inventory(_truck, TRUCK, this);
    _cargo->set_least_size(_cargo->dimensions() * CELL);
    for (const Value& item : _cargo->entries())
        _cargo->set_item_tint(item["uid"].whole(),
                              item["uid"].whole() < first_planned ? Color::WHITE : PLANNED);
}

void SupplierMarket::_say(const std::string& text) { _notice->set_text(text); }

// What he does

Dict SupplierMarket::_plan(const Value& payload, Cell cell) const {
    const GameState& state = _panel.game.state;
    if (payload["type"] == "supplier_goods")
        return FreightSuppliers::buy_preview(_panel.game.cycle, _id, payload["amount"].whole(), cell);
    if (payload["type"] != "freight_cargo") return {{"error", "这里不是这件货物的目标。"}};
    return FreightTrade::pack_preview(state, 0, payload["uid"].whole(), cell);
}

void SupplierMarket::_put(const Value& payload, Cell cell) {
    const Dict plan = _plan(payload, cell);
    std::string refusal = plan["error"];
    if (refusal.empty() && payload["type"] == "supplier_goods") {
        _first = cell;
        _amount = plan["amount"].whole();
    } else if (refusal.empty()) {
        refusal = _panel.game.act("freight_pack_at", plan);
    }
    _say(refusal);
    _refresh();
}

void SupplierMarket::_choose(Int amount) {
    _amount = amount;
    _refresh();
}

void SupplierMarket::_buy() {
    const std::string refusal = _panel.game.act("supply_buy", _quote);
    if (!refusal.empty()) return _say(refusal);
    _amount = 0;
    _first = FreightSuppliers::ANYWHERE;
    _refresh();
    _say("本批货物已付款并装车。");
}

void SupplierMarket::drag_finished(const std::string& error) {
    if (!error.empty()) _say(error);
}
