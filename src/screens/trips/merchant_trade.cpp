// What the player does in a merchant's store.
#include "base/text.h"
#include "rules/items/item_catalog.h"
#include "rules/trips/carried.h"
#include "rules/trips/merchant_friendship.h"
#include "rules/trips/merchant_purchase.h"
#include "rules/trips/merchant_stock.h"
#include "rules/trips/vehicles.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/kit/item_drag.h"
#include "screens/shop/transaction_feedback.h"
#include "screens/trips/merchant_chooser.h"
#include "screens/trips/merchant_store.h"
#include "screens/trips/trade_confirmation.h"

// What he carries from one grid to the other

List MerchantStore::packs_in(Int uid) const { return _plan->packs_in(uid); }

// Of the shelf's goods, and of what is planned.
std::string MerchantStore::_change(MerchantPlan& plan, const Value& payload, bool onto_shelf,
                                   Cell cell) const {
    const std::string& kind = payload["kind"];
    std::vector<Int> packs;
    for (const Value& pack : payload["packs"].list()) packs.push_back(pack.whole());
    if (payload["type"] == MerchantGrid::OFFER) {
        if (onto_shelf) return "请把店铺商品放进下方存储空间。";
        if (plan.cart()[kind].whole() >= MapMerchants::stock(_panel.game.state, merchant.id)[kind].whole())
            return "店铺已经没有这件商品。";
        return plan.lay(kind, cell, payload["rotated"].flag());
    }
    return onto_shelf ? plan.take_back(packs) : plan.move(packs, cell);
}

// It moves only where there is room now and with what is planned.
std::string MerchantStore::_move_error(Int uid, Cell cell, bool rotated) const {
    const std::string refusal = _plan->arrange_error(uid, cell, rotated);
    return refusal.empty() ? _carried->arrange_error(uid, cell, rotated) : refusal;
}

MerchantStore::Drop MerchantStore::judge(const Value& payload, bool onto_shelf, Cell cell) const {
    if (payload["merchant"] != merchant.id) return {"请把店铺商品放进下方存储空间。"};
    const std::string& kind = payload["kind"];
    const bool is_owned = payload["type"] == MerchantGrid::OWNED, turned = payload["rotated"].flag();
    if (is_owned) {
        if (onto_shelf) return {"只能在自己的随身空间里整理。"};
        const Int uid = payload["uid"].whole();
        return {_move_error(uid, cell, turned), ItemCatalog::item_footprint(_shown.item(uid)), true};
    }
    Drop drop{.shape = ItemCatalog::footprint(kind, turned, MapMerchants::properties(kind, _shown.day)),
              .tells_refusal = !onto_shelf};
    MerchantPlan after = *_plan;
    drop.refusal = _change(after, payload, onto_shelf, cell);
    if (drop.refusal.empty() && !after.layout().empty())
        drop.refusal = MapMerchants::bill(_panel.game.cycle, merchant.id, after.cart()).error;
    return drop;
}

std::string MerchantStore::take(const Value& payload, bool onto_shelf, Cell cell) {
    if (!_panel.game.can_act()) return "请先处理存档提示。";
    if (std::string refusal = judge(payload, onto_shelf, cell).refusal; !refusal.empty()) return refusal;
    if (payload["type"] == MerchantGrid::OWNED) {
        later([this, uid = payload["uid"].whole(), cell, turned = payload["rotated"].flag()] {
            _move(uid, cell, turned);
        });
        return "";
    }
    MerchantPlan after = *_plan;
    _change(after, payload, onto_shelf, cell);
    _plan.emplace(after);
    return "";
}

void MerchantStore::drag_finished(const std::string& error) {
    _say(error == ItemDrag::NOT_TAKEN ? "" : error);
    _show();
}

void MerchantStore::_move(Int uid, Cell cell, bool rotated) {
    const std::string refusal = _panel.game.act(
        "merchant_arrange",
        MapMerchants::arrange_preview(_panel.game.cycle, merchant.id, uid, _plan->target, cell, rotated));
    _say(refusal.empty() ? "随身物品已整理。" : refusal);
    refresh();
}

// What he taps

void MerchantStore::_choose(const std::string& kind) {
    const DayCycle& cycle = _panel.game.cycle;
    _tapped = kind;
    _say("");
    _show();
    if (const std::string lock = MapMerchants::purchase_lock(cycle, merchant.id, kind); !lock.empty())
        return _say(lock);
    if (MapMerchants::stock(cycle.state, merchant.id)[kind].whole() <= _plan->cart()[kind].whole())
        return _say("这件商品已选完，下一轮再来。");
    auto& chooser = add<MerchantChooser>(cycle, merchant.id, *_plan, kind);
    on(chooser.canceled, [&chooser] { chooser.free_later(); });
    on(chooser.confirmed, [this, &chooser] {
        _plan.emplace(chooser.plan());
        chooser.free_later();
        _say("");
        _show();
    });
    chooser.popup_centered();
}

void MerchantStore::_tap(Cell cell) {
    const Int uid = _storage->item_at(cell);
    if (uid == 0) return;
    _say("");
    if (const std::vector<Int> packs = _plan->packs_in(uid); !packs.empty()) {
        _plan->take_back({packs.back()});
    } else {
        const Value& thing = _shown.item(uid);
        _say(format_text("%s ×%d", ItemCatalog::name_of(thing["kind"]), thing["quantity"].whole()));
    }
    _show();
}

void MerchantStore::_switch(bool to_vehicle) {
    const bool into_bag = _plan->target == _panel.game.state.inner_id(_bag);
    if (into_bag != to_vehicle) return;
    _panel.shops_into_vehicle = to_vehicle;
    const bool gives_back = !_plan->layout().empty();
    _say("");
    _begin_plan({});
    _show();
    if (gives_back) _bill->set_text(GIVEN_BACK);  // right below what he has tapped
}

void MerchantStore::_begin_plan(List layout) {
    const GameState& state = _panel.game.state;
    const bool into_vehicle = _panel.shops_into_vehicle && _vehicle != "walk";
    _carried.emplace(state, _bag, _vehicle,
                     into_vehicle ? Vehicles::cargo_id(_vehicle) : state.inner_id(_bag));
    _plan.emplace(*_carried);
    _plan->replace(layout);  // unless it fits no more
}

// Buying

void MerchantStore::_ask_to_buy() {
    const Dict quote = MapMerchants::preview(_panel.game.cycle, merchant.id, *_plan);
    if (const std::string& refusal = quote["error"]; !refusal.empty()) return _say(refusal);
    const Int total = quote["total"].whole();
    if (!TradeConfirmation::needs_review(total)) return _buy(quote);
    ExplorationConfirmation::ask(
        *this,
        {.name = "ConfirmPurchase",
         .title = "确认购买 · " + merchant.short_name,
         .text = format_text("购买%d件，支付%d现金。\n装入%s，买好后可返回大地图。", quote["count"].whole(),
                             total, Carried::inventory_name(_panel.game.state, _plan->target)),
         .accept = "确认购买",
         .cancel = "再看看"},
        [this, quote] { later([this, quote] { _buy(quote); }); });
}

void MerchantStore::_buy(const Value& quote) {
    const std::string refusal = _panel.game.act("merchant_buy", quote);
    _say(refusal.empty() ? "购买完成 · 可返回大地图继续出行，也可继续选购。" : refusal);
    if (refusal.empty()) {
        _begin_plan({});
        _coin->show_amount(-quote["total"].whole());
    }
    _show();
}

void MerchantStore::_reset() {
    if (!_plan->layout().empty()) {
        _plan->replace(List());
        _say("已重置待购 · 货物退回店铺，没有扣款。");
        return _show();
    }
    const Dict undo = MapMerchants::preview_reset(_panel.game.cycle, merchant.id);
    const std::string refusal = _panel.game.act("merchant_reset", undo);
    const Int total = undo["total"].whole();
    _say(refusal.empty()
             ? format_text("已撤回成交 · 退回%d现金，%d件货物回到店铺。", total, undo["count"].whole())
             : refusal);
    if (refusal.empty()) _coin->show_amount(total);
    refresh();
}
