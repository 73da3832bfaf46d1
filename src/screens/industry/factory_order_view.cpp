#include "screens/industry/factory_order_view.h"

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/industry/industrial_park.h"
#include "rules/industry/park_actions.h"
#include "rules/items/item_catalog.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/industry/industrial_park_ui.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"

using namespace ShopMenuStyle;

static constexpr Int MOST_OF_A_KIND = 40;

static const char* name_of(const std::string& destination) {
    return destination == "home" ? "小卖部" : "厂库";
}

FactoryOrderView::FactoryOrderView(IndustrialParkUi& park) : Column(10.f, "FactoryOrderView"), _park(park) {
    _add_destinations();
    auto& list = add<Grid>(2, Size{8, 4}, "OrderKinds");
    for (const std::string& kind : IndustrialPark::catalog()) _add_kind(list, kind);
    _add_footer();
    _show();
}

void FactoryOrderView::_add_destinations() {
    Row& row = _park.tools();
    auto& label = _park.front.label(row, "送到");
    label.wrap(1);
    label.set_least_size({40, 0});
    label.down = Fit::center();
    for (const std::string destination : {"warehouse", "home"}) {
        auto& button =
            _park.front.button(row, name_of(destination), "OrderTo_" + destination, [this, destination] {
                _destination = destination;
                _show();
            });
        button.across = Fit::expand();
        _destinations[destination] = &button;
    }
}

void FactoryOrderView::_add_kind(Control& list, const std::string& kind) {
    ShopFront& front = _park.front;
    Column& tile = card(list, 7);
    auto& head = tile.add<Row>(8.f);
    head.add<PictureView>(ShopArt::item_texture(Dict{{"kind", kind}, {"state", Dict()}}), Size{48, 48});
    auto& facts = head.add<Column>(2.f);
    facts.fill_row();
    front.label(facts, ItemCatalog::name_of(kind), 17);
    front.label(facts, format_text("原价 %d", IndustrialPark::get_order_price(kind)), 15).style->color = GOLD;

    auto& amount = tile.add<NumberField>(0, MOST_OF_A_KIND, "Amount_" + kind);
    amount.set_value(_park.order_amounts[kind].whole());
    on(amount.changed, [this, kind](Int units) {
        _park.order_amounts.set(kind, units);
        _show();
    });
    _amounts[kind] = &amount;
}

void FactoryOrderView::_add_footer() {
    ShopFront& front = _park.front;
    auto& row = front.popup.fixed_footer().add<Row>(10.f);
    _total = &front.label(row, "", 18, "OrderTotal");
    _total->fill_row();
    _total->style->color = GOLD;
    auto& clear = front.button(row, "清空", "OrderClear", [this] {
        _park.order_amounts = {};
        _show();
    });
    action(clear);
    clear.set_least_size({64, 44});
    _notice = &front.label(front.popup.fixed_footer(), " ", 16, "OrderNotice");
    _confirm = _park
                   .answers({{"返回厂库", "OrderBack", [this] { _park.warehouse(); }},
                             {"", "OrderBuy", [this] { _buy(); }, true}})
                   .back();
}

void FactoryOrderView::_show() {
    const Dict& amounts = _park.order_amounts;
    _quote = IndustrialPark::basket_preview(_park.front.game.state, amounts, _destination);
    for (const auto& [destination, button] : _destinations) action(*button, destination == _destination);
    for (const auto& [kind, amount] : _amounts) amount->set_value(amounts[kind].whole());
    const std::string error = _quote["error"];
    const bool is_empty = _quote["count"].whole() == 0;
    _total->set_text(format_text("共%d件 · 原价合计%d", _quote["count"], _quote["total"]));
    _notice->set_text(is_empty        ? " "
                      : error.empty() ? format_text("第%d天直接送到%s", _quote["due"], name_of(_destination))
                                      : error);
    _notice->style->color = error.empty() ? PAPER : WARNING;
    _confirm->set_caption(format_text("订购 · 支付%d", _quote["total"]));
    _confirm->set_enabled(error.empty(), error);
}

void FactoryOrderView::_buy() {
    if (!_park.run("order_basket", _quote)) return _show();
    _park.order_amounts = {};
    const std::string where = name_of(_destination);
    _park.warehouse();
    _park.front.toast("已订购，明天送到" + where);
}
