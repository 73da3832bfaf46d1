#include "screens/trade/transaction_page.h"

#include <cstdlib>

#include "base/text.h"
#include "engine/rule.h"
#include "rules/facilities/blueprints.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/livestock/livestock.h"
#include "rules/trade/bought_goods.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/trading.h"
#include "screens/art/shop_art.h"
#include "screens/day/shop_main.h"
#include "screens/kit/item_drop_button.h"
#include "screens/kit/thing_tile.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_trade_ui.h"
#include "screens/trade/price_editor.h"
#include "screens/trade/sale_groups.h"
#include "screens/trade/trade_colors.h"

static constexpr float THING_WIDTH = 96, STEPS_WIDTH = 150;
static constexpr Size PICTURE{50, 44}, STEP{48, 48};

// The invoice is built anew after every tap, and nothing on it may move under the finger meanwhile. So every
// part has room for the most that it may have to say. Only what he sells may be refused, below its price.
static constexpr float SOLD_LINE = 90, BOUGHT_LINE = 72, TWO_NOTES = 44;

using namespace TradeColors;

TransactionPage::TransactionPage(ShopFront& front, bool haggles, const std::vector<Int>& rows)
    : _front(front),
      _ui(front.customer_ui),
      _trading(front.game.trading),
      _customer(_trading.customer()),
      _quote(_trading.quote()),
      _rows(rows),
      _sells(_trading.mode == "sell"),
      _haggles(haggles && !_quote.lines.empty()),
      _can_act(front.game.can_act()),
      _page(front.popup.custom()),
      _footer(front.popup.fixed_footer()) {}

void TransactionPage::fill() {
    const std::vector<Line> lines = _lines();
    auto& list = _page.add<Column>(0.f, "TradeGoodsGrid");
    for (const Line& line : lines) {
        if (&line != &lines.front()) list.add<Rule>();
        _add_line(list, line);
    }
    if (lines.empty())
        _front.label(_page, _sells ? "点「快速出售」返回库存选货，选好再点「议价」。" : "客人没有剩余货物。");

    _add_notes();
    _footer.add<Rule>();
    _settle();
}

std::vector<TransactionPage::Line> TransactionPage::_lines() const {
    std::vector<Line> lines;
    if (_sells) {
        for (const Int uid : _rows) {
            const SaleGroups::Line line = SaleGroups::line_of(_trading, uid);
            lines.push_back({uid, _trading.state.item(uid), line.price, line.quantity, line.maximum});
        }
        return lines;
    }
    for (const Value& offer : _customer["offers"].list())
        if (const Int left = offer["quantity"].whole(); left > 0)
            lines.push_back({offer["id"], BoughtGoods::as_item(_customer, offer), offer["price"].whole(),
                             _trading.basket[offer["id"]].whole(), left});
    return lines;
}

// Lines

void TransactionPage::_add_line(Control& list, const Line& line) {
    auto& row = list.add<Row>(8.f, "Offer_" + to_text(line.key));
    row.set_least_size({0, _sells ? SOLD_LINE : BOUGHT_LINE});
    std::string refusal;
    if (_sells && line.quantity < line.maximum)
        refusal = SaleGroups::sale_add_error(_trading, line.key.whole());
    _show_thing(row, line);
    _show_stock(row, line, refusal);
    _add_steps(row, line, refusal);
}

static void add_picture_and_name(Control& parent, const Value& item) {
    auto& column = parent.add<Column>(2.f);
    ThingTile::cell(column, ShopArt::item_texture(item), PICTURE).across = Fit::center();
    auto& name = column.add<Label>(LivingResources::display_name(item), Font{15});
    name.wrap(2);
    name.align = Align::center;
}

void TransactionPage::_show_thing(Row& row, const Line& line) {
    if (!_sells) return _add_offer_button(row, line.item);
    auto& place = row.add<Margins>(Sides{0, 3});
    place.set_least_size({THING_WIDTH, 0});
    place.down = Fit::center();
    add_picture_and_name(place, line.item);
}

// Carried into the shop, it brings along all that was chosen with it.
void TransactionPage::_add_offer_button(Row& row, const Value& offer) {
    const std::string& id = offer["id"];
    auto& button = row.add<ItemDropButton>("", "Inspect_" + id);
    const Box plain = Box::empty({0, 6}),
              lit = Box::flat(Color(0xffe6b0).faded(0.08f), Color::CLEAR, 0, 3, {0, 6});
    button.style = {.normal = plain, .hover = lit, .pressed = lit, .disabled = plain, .focus = Box::empty()};
    button.tooltip = LivingResources::display_name(offer);
    button.drag_texture = ShopArt::item_texture(offer);
    button.require_hold = true;
    if (_trading.basket.has(id)) {
        button.payload = _front.counter.basket_payload(offer);
    } else {
        Dict basket = _trading.basket;
        basket.set(id, 1);
        const char* unit = basket.size() == 1 ? "件" : "种";
        const Int total = _trading.quote_for("buy", basket, "normal").total;  // as the invoice will have it
        button.payload = _front.counter.offer_payload(offer);
        button.payload.set("caption", format_text("预购 %d %s · 合计 %d", basket.size(), unit, total));
    }
    button.on(button.pressed, _ui.for_this_customer([this_ui = &_ui, id] { this_ui->inspect_offer(id); }));
    button.on_later(button.drag_started, [counter = &_front.counter] { counter->begin_offer_drag(); });
    auto& inside = button.add<Margins>(Sides{});
    inside.fill();
    add_picture_and_name(inside, offer);
    button.set_least_size({THING_WIDTH, inside.least_height(THING_WIDTH)});
    button.down = Fit::center();
}

void TransactionPage::_show_stock(Row& row, const Line& line, const std::string& refusal) {
    auto& column = row.add<Column>(2.f);
    column.fill_row();
    const bool is_weapon = ItemCatalog::get_definition(line.item["kind"]).category == "weapon";
    const std::string wear =
        !_sells && is_weapon ? format_text("耐久 %d%%", line.item["state"].get("durability", 100)) : "";
    std::string stock = format_text("单价 %d\n%s %d", line.price, _sells ? "库存" : "可购", line.maximum);
    const char* known = !_sells && Blueprints::is_known(_trading.state, line.item["kind"]) ? "已学会" : "";
    for (const std::string& more : {wear, Livestock::marks(line.item), std::string(known)})
        if (!more.empty()) stock += "\n" + more;
    auto& label = _front.label(column, stock, 15);
    if (!wear.empty()) label.tooltip = "单价已按实际磨损计算";
    if (refusal.empty()) return;
    // He takes what lies there; it is only one more that he refuses.
    const bool is_taken = line.quantity > 0;
    _front.label(column, is_taken ? "再加？" + refusal : refusal, 15).style->color =
        is_taken ? MUTED : WARNING;
}

void TransactionPage::_add_steps(Row& row, const Line& line, const std::string& refusal) {
    auto& column = row.add<Column>(2.f);
    column.set_least_size({STEPS_WIDTH, 0});
    column.down = Fit::center();
    auto& steps = column.add<Row>(6.f);
    auto step = [&](const char* caption, Int amount) -> TouchActionButton& {
        auto& button = _ui.button(steps, caption, amount < 0 ? "Less" : "More",
                                  [ui = &_ui, key = line.key, amount] { ui->change_quantity(key, amount); });
        button.style->least = STEP;
        button.style->font = Font{20};
        return button;
    };
    step("−", -1).set_enabled(line.quantity > 0);
    auto& quantity = steps.add<Label>(format_text("%d", line.quantity), Font{20, true});
    quantity.align = quantity.align_down = Align::center;
    quantity.across = Fit::expand();
    step("＋", 1).set_enabled(line.quantity < line.maximum && refusal.empty(), refusal);

    auto& subtotal = column.add<Label>(format_text("小计 %d", line.price * line.quantity), Font{15});
    subtotal.align = Align::center;
    subtotal.style->color = line.quantity > 0 ? GOLD : MUTED;
}

// The total

// While they haggle the customer's own total stands beside it.
std::string TransactionPage::_obstacle() const {
    const Int better = _haggles ? 0 : CustomerSocial::better_offer(_trading);
    if (better == 0) return _quote.error;
    return _sells ? format_text("客人愿出 %d，点「讲价」接受。", better)
                  : format_text("客人肯按 %d 卖，点「讲价」接受。", better);
}

void TransactionPage::_add_notes() {
    auto& notes = _footer.add<Column>(0.f, "TradeNotes");
    notes.set_least_size({0, TWO_NOTES});
    auto& sums = notes.add<Flow>(Size{18, 0});
    auto note = [&](const std::string& text, const char* name = "") {
        sums.add<Label>(text, Font{15}, name).style->color = MUTED;
    };
    note(_sells ? format_text("顾客现金 %d", _customer["budget"])
                : format_text("持有 %d", _trading.state.cash));
    const Int base = _quote.base_total, wholesale = _quote.wholesale_discount,
              trade = _quote.profession_discount, returned = _quote.return_discount;
    if (base != _quote.total) note(format_text("原价  %d", base));
    if (wholesale > 0) {
        const double share = static_cast<double>(base - wholesale) / static_cast<double>(base);
        note(format_text("整批 %.1f 折 · 优惠 %d", share * 10, wholesale), "BulkDiscount");
    }
    if (trade > 0) note(format_text("熟人材料价 · 优惠 %d", trade));
    if (returned > 0) note(format_text("客人的货按进价收回 −%d", returned), "ReturnedGoods");
    if (const Int less = base - wholesale - trade - returned - _quote.total; less != 0)
        note(format_text("讲价调整  %s%d", less > 0 ? "−" : "＋", std::abs(less)));
    if (_haggles && CustomerSocial::rounds_left(_customer) > 0)
        note(PriceEditor::patience(_customer), "CustomerPatience");

    const std::string refusal =
        _quote.lines.empty() && _quote.error.empty() ? "先选好商品和数量，再确认成交。" : _obstacle();
    if (!refusal.empty())
        _front.label(notes, refusal, 15, "TradeBlockedReason").style->color = WARNING;
    else if (_customer["social"]["accepted_total"].whole() > 0)
        _front.label(notes, "价是照这张货单谈的，改一样就作废。", 15, "AgreementNote");
}

void TransactionPage::_settle() {
    auto& settlement = _footer.add<Row>(8.f, "TradeSettlement");
    auto& total =
        _front.label(settlement, format_text("%s\n%d", _sells ? "整单收入" : "整单支出", _quote.total), 20,
                     "TradeFinalTotal");
    total.style->color = GOLD;
    total.fill_row();
    if (_haggles) {
        _footer.add<PriceEditor>(_front, _quote, settlement);
        if (_sells) _add_quick_sale(settlement);
        return;
    }
    CounterTrade* counter = &_front.counter;
    auto& confirm = _ui.button(
        settlement, _sells ? "确认出售" : "确认购买", "CustomerConfirm",
        [counter] { counter->confirm_trade(); }, true);
    confirm.across = Fit::expand();
    confirm.style->font = Font{20};
    const std::string obstacle = _obstacle();
    confirm.set_enabled(_can_act && obstacle.empty() && !_quote.lines.empty(), obstacle);
    if (_sells) _add_way_out();
    _add_ways_to_deal();  // where the price editor has its own
}

void TransactionPage::_add_ways_to_deal() {
    auto& row = _footer.add<Row>(8.f, "TradeSecondaryActions");
    const Value& social = _customer["social"];
    const bool is_patient = CustomerSocial::rounds_left(_customer) > 0 || social["counter"].whole() > 0;
    const bool is_next = CustomerSocial::better_offer(_trading) > 0;
    auto& haggle = _ui.button(row, "讲价", "CustomerNegotiate", [ui = &_ui] { ui->negotiate(); }, is_next);
    haggle.across = Fit::expand();
    haggle.set_enabled(_can_act && _quote.total > 0 && social["accepted_total"].whole() <= 0 && is_patient);
    if (!_sells) return _add_wholesale(row);
    if (_quote.error != TradeQuote::OVER_BUDGET) return;
    const char* caption = _customer["budget"].whole() == 0 ? "免费送出" : "按现有现金成交";
    auto settle = [counter = &_front.counter] { counter->confirm_trade(true); };
    auto& lets_off = _ui.button(row, caption, "AcceptShortfall", settle);
    lets_off.across = Fit::expand();
    lets_off.set_enabled(_can_act);
}

void TransactionPage::_add_way_out() {
    auto& row = _footer.add<Row>(8.f);
    _ui.button(row, "返回", [front = &_front] { front->close_popup(false); }).across = Fit::expand();
    _add_quick_sale(row);
}

void TransactionPage::_add_wholesale(Row& row) {
    auto& wholesale = _ui.button(row, "批发", "Wholesale", [ui = &_ui] { ui->wholesale(); });
    wholesale.across = Fit::expand();
    wholesale.tooltip = "选满客人全部货物，整批收购享优惠，确认成交才付款。";
    wholesale.set_enabled(_can_act && !_lines().empty());
}

void TransactionPage::_add_quick_sale(Row& row) {
    auto& button = _ui.button(row, "快速出售", "QuickSaleMode",
                              [counter = &_front.counter] { counter->toggle_quick_sale(); });
    button.tooltip = "返回库存点选商品，选好后再点「议价」";
    button.set_least_size({100, 44});
    button.set_enabled(_can_act);
}
