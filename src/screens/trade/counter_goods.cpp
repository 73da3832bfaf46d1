#include "screens/trade/counter_goods.h"

#include "base/text.h"
#include "rules/items/living_resources.h"
#include "rules/trade/bought_goods.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/trading.h"
#include "screens/day/shop_main.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_goods_piece.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_speech.h"
#include "screens/trade/customer_trade_ui.h"

static const Rect PLACE{105, 230, 288, 46};  // behind what the player lays out
static constexpr Size UNIT{43, 46};
static constexpr float STEP = 45;

CounterGoods::CounterGoods(ShopFront& front) : Control("CounterGoods"), _front(front) {
    place(PLACE);
    touch = Touch::ignore;
    for (Int slot = 0; slot < std::ssize(_units); ++slot) {
        auto& unit = add<CounterGoodsPiece>(format_text("TableUnit_%d", slot));
        unit.place({{STEP * static_cast<float>(slot), 0}, UNIT});
        unit.one_by_one = true;
        on_later(unit.pressed, [this, slot] { _front.customer_ui.inspect_offer(offer_at(slot)); });
        on(unit.drag_rejected, [this, &unit] { _front.counter.explain_refused_offer(unit.payload); });
        _units[static_cast<std::size_t>(slot)] = &unit;
    }
}

std::string CounterGoods::offer_at(Int slot) const {
    const Trading& trading = _front.game.trading;
    if (!CustomerTradeRoles::sells(trading.customer())) return "";
    for (const Value& offer : trading.customer()["offers"].list()) {
        const Int stock = offer["quantity"].whole();
        if (stock < 1 || slot-- > 0) continue;
        const bool all_taken = trading.mode == "buy" && trading.basket[offer["id"]].whole() >= stock;
        return all_taken ? "" : offer["id"].text();
    }
    return "";
}

void CounterGoods::refresh() {
    set_visible(_front.game.cycle.phase == "open" && !_front.scene_busy() && !_front.speech.visible());
    for (Int slot = 0; slot < std::ssize(_units); ++slot) _show(slot);
}

void CounterGoods::_show(Int slot) {
    const Trading& trading = _front.game.trading;
    CounterGoodsPiece& unit = *_units[static_cast<std::size_t>(slot)];
    const Value& offer = trading.offer(offer_at(slot));
    if (offer.is_nothing() || !visible()) return unit.clear();

    const Int taken = trading.mode == "buy" ? trading.basket[offer["id"]].whole() : 0;
    unit.present(BoughtGoods::as_item(trading.customer(), offer), offer["quantity"].whole() - taken);
    unit.payload = _front.counter.offer_payload(offer);
    unit.payload.set("table_slot", slot);
    unit.tooltip = format_text("%s · %d", LivingResources::display_name(offer), offer["price"]);
}
