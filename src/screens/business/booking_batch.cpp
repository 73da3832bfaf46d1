// All that the shop has for whoever has come for his booking, to be ticked and sold at once.
#include "base/text.h"
#include "rules/business/bulk_orders.h"
#include "rules/items/living_resources.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/trading.h"
#include "screens/art/shop_art.h"
#include "screens/business/small_orders_ui.h"
#include "screens/day/main.h"
#include "screens/kit/thing_tile.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_speech.h"
#include "screens/trade/customer_trade_ui.h"

static constexpr Size ICON{32, 32};

namespace {

class BookingBatch : public Column {
public:
    explicit BookingBatch(ShopFront& front);

private:
    void _add_row(Int uid);
    std::string _caption(Int uid) const;
    void _toggle(Int uid, TouchActionButton& row);
    void _refresh();
    void _commit();

    ShopFront& _front;
    List _selected;  // in the order in which they are sold
    Dict _quote;
    Label* _summary;
    TouchActionButton* _confirm;
};

BookingBatch::BookingBatch(ShopFront& front) : Column(6.f), _front(front) {
    const Main& game = front.game;
    front.label(*this, "勾选要卖的货物，按剩余需求收购，多余物品保留。", 15);
    for (const Int uid : game.state.uids()) {
        if (SmallOrdersUi::matches(game.trading, uid)) _add_row(uid);
    }
    Column& footer = front.popup.fixed_footer();
    _summary = &front.label(footer, "", 15, "BookingBatchSummary");
    _confirm =
        &front.customer_ui.button(footer, "确认成交", "BookingBatchConfirm", [this] { _commit(); }, true);
    _refresh();
}

void BookingBatch::_add_row(Int uid) {
    const GameState& state = _front.game.state;
    auto& row = _front.button(*this, _caption(uid), format_text("BookingBatch_%d", uid), nullptr);
    CustomerTradeUi::action_style(row);
    ThingTile::set_icon(row, ShopArt::item_texture(state.item(uid), state.day), ICON);
    row.align = Align::begin;
    row.wrap();
    row.toggles = true;
    on(row.toggled, [this, uid, &row](bool) { _toggle(uid, row); });
}

std::string BookingBatch::_caption(Int uid) const {
    const Value& item = _front.game.state.item(uid);
    return (_selected.contains(uid) ? "✓ " : "□ ") +
           format_text("%s ×%d · %s", LivingResources::display_name(item), item["quantity"],
                       _front.game.state.inventory_name(item["inventory"]));
}

void BookingBatch::_toggle(Int uid, TouchActionButton& row) {
    const auto& chosen = _selected.list();
    if (const auto found = std::ranges::find(chosen, Value(uid)); found != chosen.end())
        _selected.erase(found - chosen.begin());
    else
        _selected.push(uid);
    row.set_caption(_caption(uid));
    _refresh();
}

void BookingBatch::_refresh() {
    _quote = CounterActions::bulk_batch_preview(_front.game.cycle, _selected);
    const std::string& refusal = _quote["error"];
    Int units = 0;
    for (const Value& line : _quote["lines"].list()) units += line["quantity"].whole();
    _summary->set_text(refusal.empty() ? format_text("本次收购%d份 · 收入%d\n超过需求的数量留在原处。", units,
                                                     _quote["cash"])
                                       : refusal);
    _confirm->set_enabled(refusal.empty() && _front.can_act(), refusal);
}

void BookingBatch::_commit() {
    Main& game = _front.game;
    const Dict quote = _quote;
    if (_front.counter.settle([&] { return CounterActions::bulk_batch(game.cycle, game.save_store, quote); }))
        return _front.toast("成交，结果已保存。");
    _refresh();
}

}  // namespace

bool SmallOrdersUi::matches(const Trading& trading, Int uid) {
    return BulkOrders::drag_selection(trading, uid).error.empty();
}

void SmallOrdersUi::receive(ShopFront& front, Int uid) {
    Main& game = front.game;
    const std::string refusal = BulkOrders::drag_selection(game.trading, uid).error;
    if (!refusal.empty()) {
        front.counter.run(front.speech.react(refusal));
        return;
    }
    front.counter.settle([&] {
        return CounterActions::bulk_drop(game.cycle, game.save_store, game.trading.customer_id(), uid);
    });
}

void SmallOrdersUi::purchase(ShopFront& front) {
    front.close_popup();
    front.toast("把需要的商品直接拖给客人就行。");
}

void SmallOrdersUi::open_batch(ShopFront& front) {
    if (BulkOrders::active(front.game.trading).empty()) return front.toast("预约顾客已经变化。");
    constexpr PopupShape SHAPE{.width = 440,
                               .greatest_height = 582,
                               .top = PopupShape::BOTTOM,
                               .talk = PopupShape::Talk::hushed,
                               .of_wood = true};
    front.open_popup(SHAPE, "预约收购 · 多选货物").add<BookingBatch>(front);
}
