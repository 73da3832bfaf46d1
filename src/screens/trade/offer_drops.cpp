// Buying by hand: what the customer has brought is carried to where it shall lie in the shop.
#include "base/text.h"
#include "engine/scene.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/bought_goods.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/trading.h"
#include "screens/day/shop_main.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_goods.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_service_ui.h"
#include "screens/trade/customer_trade_ui.h"

static constexpr const char* GONE = "这件货物已不在柜台上。";

Dict CounterTrade::offer_payload(const Value& offer) const {
    return {{"type", "customer_offer"},
            {"id", offer["id"]},
            {"customer", _front.game.trading.customer_id()},
            {"kind", offer["kind"]}};
}

Dict CounterTrade::basket_payload(const Value& offer) const {
    const Trading& trading = _front.game.trading;
    Dict payload = offer_payload(offer);
    payload.set("basket", trading.basket);
    payload.set("caption", format_text("预购 %d 种 · 合计 %d", trading.basket.size(), trading.quote().total));
    return payload;
}

// The customer may have changed while it was in the air, or the basket that it stands for.
std::string CounterTrade::_offer_error(const Value& payload) const {
    const Trading& trading = _front.game.trading;
    if (!_front.can_act() || _front.game.cycle.phase != "open" ||
        trading.customer_id() != payload["customer"])
        return GONE;
    if (payload.has("basket") && (trading.mode != "buy" || trading.basket != payload["basket"])) return GONE;
    if (trading.mode != "buy" && !trading.basket.empty()) return SELLS_FIRST;
    if (payload.has("table_slot") && _goods->offer_at(payload["table_slot"].whole()) != payload["id"].text())
        return GONE;
    return trading.offer(payload["id"])["quantity"].whole() < 1 ? GONE : "";
}

// What a customer wants to have mended. It may lie on a bench, but the shop takes no such work any more.
static constexpr const char* REPAIR = "customer_repair";

CounterTrade::DropPlan CounterTrade::_repair_drop_plan(const Value& payload, const std::string& inventory,
                                                       Cell cell) const {
    const GameState& state = _front.game.state;
    const std::string& kind = payload["kind"];
    DropPlan plan{{"", ItemCatalog::footprint(kind), true}, inventory, cell};
    if (const Int bench = state.item_at(inventory, cell); state.item(bench)["kind"] == "repair_bench") {
        plan.inventory = state.inner_id(bench);
        plan.cell = state.first_space(kind, plan.inventory);
    }
    plan.error = state.inventory_kind(plan.inventory) == "repair_bench"
                     ? state.placement_error(kind, plan.inventory, plan.cell, false)
                     : StorageRules::CUSTOMERS_OWN;
    return plan;
}

CounterTrade::DropPlan CounterTrade::offer_drop_plan(const Value& payload, const std::string& inventory,
                                                     Cell cell) const {
    if (payload["type"] == REPAIR) return _repair_drop_plan(payload, inventory, cell);
    DropPlan plan{{_offer_error(payload)}, inventory, cell};
    if (!plan.error.empty()) return plan;
    const GameState& state = _front.game.state;
    const Value& offer = _front.game.trading.offer(payload["id"]);
    const std::string& kind = offer["kind"];
    const Dict properties = BoughtGoods::properties(_front.game.trading, offer);
    plan.shape = ItemCatalog::footprint(kind, false, properties);
    if (std::string inside = state.inner_id(state.item_at(inventory, cell)); !inside.empty()) {
        plan.inventory = inside;
        plan.cell = state.first_space(kind, inside, false, 0, properties);
    }
    if (kind == "intel") {  // it is only read, and lies nowhere; what is bought with it needs room
        if (plan.cell == GameState::NO_CELL) plan.inventory = inventory;
        return plan;
    }
    plan.error = state.placement_error(kind, plan.inventory, plan.cell, false, 0, properties);
    plan.tells_error = true;
    return plan;
}

void CounterTrade::drop_offer(const Value& payload, const std::string& inventory, Cell cell) {
    const DropPlan plan = offer_drop_plan(payload, inventory, cell);
    if (payload["type"] == REPAIR)
        return plan.error.empty() ? _front.toast(CounterActions::receive_customer_repair())
                                  : CustomerServiceUi::complaint(_front, plan.error);
    if (!plan.error.empty()) return _front.toast(plan.error);
    const std::string& offer = payload["id"];
    if (!payload.has("basket")) {
        if (!ensure_trade_mode("buy")) return;
        const std::string refusal = _front.game.trading.add_to_basket(offer, 1, true);
        if (!refusal.empty()) return _front.toast(refusal);
    }
    _target = {plan.inventory, plan.cell, payload["customer"], offer};
    _parked_popup = 0;
    open_transaction();
    _front.customer_ui.show_line(offer);
}

void CounterTrade::explain_refused_offer(const Value& payload) {
    if (std::string refusal = _offer_error(payload); !refusal.empty()) _front.toast(refusal);
}

// The grids beneath the invoice have to be reached.
void CounterTrade::begin_offer_drag() {
    if (!Scene::get().dragging() || !_front.popup.visible()) return;
    _parked_popup = _front.popup.page();
    _front.popup.set_visible(false);
}

void CounterTrade::_finish_offer_drag() {
    const Int parked = std::exchange(_parked_popup, 0);
    if (parked != 0 && parked == _front.popup.page()) _front.popup.set_visible(true);
}
