#include "screens/business/counter_parcels.h"

#include "base/text.h"
#include "rules/business/phone_goods.h"
#include "rules/business/phone_orders.h"
#include "rules/items/item_catalog.h"
#include "screens/art/item_audio.h"
#include "screens/day/main.h"
#include "screens/day/rest_transition.h"
#include "screens/shop/counter_line.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_notices.h"
#include "screens/trade/counter_goods_piece.h"

static const Rect PLACE{143, 258, 236, 59}, NOTICE{60, 316, 326, 22};  // on its front
static constexpr float STEP = 60;

CounterParcels::CounterParcels(ShopFront& front)
    : Control("DeliveryGoods"),
      _front(front),
      _notice(&front.canvas.add<CounterLine>("DeliveryNotice", NOTICE)) {
    place(PLACE);
    touch = Touch::ignore;
    for (Int slot = 0; slot < std::ssize(_piles); ++slot) {
        auto& pile = add<CounterGoodsPiece>(format_text("Delivery_%d", slot));
        pile.place({{STEP * static_cast<float>(slot), 0}, {STEP - 4, PLACE.size.y}});
        pile.one_by_one = true;
        on_later(pile.pressed, [this, slot] { _store_pile(slot); });
        _piles[static_cast<std::size_t>(slot)] = &pile;
    }
    join(RestTransition::NOT_AT_NIGHT);
    _notice->join(RestTransition::NOT_AT_NIGHT);
}

void CounterParcels::refresh() {
    const std::vector<Value> parcels = _front.game.cycle.phone_orders().delivered();
    const std::vector<PhoneOrders::Pile> piles = PhoneOrders::piles(parcels);
    for (std::size_t slot = 0; slot < _piles.size(); ++slot) {
        CounterGoodsPiece& shown = *_piles[slot];
        if (slot >= piles.size()) {
            shown.clear();
            continue;
        }
        const auto& [first, ids] = piles[slot];
        const PhoneGoods& goods = PhoneGoods::find(first["kind"]);
        shown.present(Dict{{"uid", first["id"]}, {"kind", goods.item_kind}, {"state", goods.item_state()}},
                      std::ssize(ids));
        shown.payload = {{"type", "phone_delivery"}, {"phone_order", first["id"]}, {"kind", goods.item_kind}};
        shown.tooltip = PhoneOrders::name(first) + " · 已购，拖回库存";
    }
    _notice->set_visible(!parcels.empty());
    const bool more = piles.size() > _piles.size();
    _notice->set_text(format_text("待收货%d件 · 点一下收整叠，", std::ssize(parcels)) +
                      (more ? "再来下一种" : "或拖下来"));
    _announce(parcels);
}

// Not in place of the night's news: they lie there to be seen.
void CounterParcels::_announce(const std::vector<Value>& parcels) {
    const Int newest = parcels.empty() ? 0 : parcels.back()["id"].whole();
    if (newest <= _announced || _front.scene_busy()) return;
    _announced = newest;
    if (!_front.notices.is_being_read()) _front.toast("订的东西到了，先拖回店里，再开门迎客。");
}

bool CounterParcels::in_the_way() {
    const std::vector<Value> parcels = _front.game.cycle.phone_orders().delivered();
    if (parcels.empty()) return false;
    Column& page =
        _front.open_popup({.top = PopupShape::MIDDLE, .talk = PopupShape::Talk::hushed}, "柜台还有到货");
    _front.label(page, format_text("把订来的%d件物品拖回库存，就能开门迎客了。放不下的话，先整理一下。",
                                   std::ssize(parcels)));
    _front.answer(
        "去收货", "FetchDeliveries",
        [this] {
            _front.close_popup(false);
            _front.toast("待收货物品在柜台中央，拖到下方空格。");
        },
        true);
    _front.answer("稍后", "LeaveDeliveries", [this] { _front.close_popup(); });
    return true;
}

// Carried in

IllustratedGrid::ExternalPlan CounterParcels::drop_plan(const Value& payload, const std::string& inventory,
                                                        Cell cell) const {
    const PhoneOrders& orders = _front.game.cycle.phone_orders();
    const std::string& kind = payload["kind"];
    return {.error = _front.can_act()
                         ? orders.pickup_preview(payload["phone_order"].whole(), cell, false, inventory).error
                         : "请稍等。",
            .shape = ItemCatalog::get_definition(kind).size,
            .tells_error = true};
}

void CounterParcels::take_in(const Value& payload, const std::string& inventory, Cell cell) {
    Main& game = _front.game;
    const Int parcel = payload["phone_order"].whole();
    const bool taken = _front.perform(
        [&] { return game.cycle.phone_orders().pickup(game.save_store, parcel, cell, false, inventory); });
    if (taken) _tell_rest(payload);
}

void CounterParcels::_store_pile(Int slot) {
    Main& game = _front.game;
    const std::vector<PhoneOrders::Pile> piles = PhoneOrders::piles(game.cycle.phone_orders().delivered());
    if (slot >= std::ssize(piles)) return;
    const Dict payload = _piles[static_cast<std::size_t>(slot)]->payload;
    const std::vector<Int>& parcels = piles[static_cast<std::size_t>(slot)].parcels;
    const auto waiting = [&] { return std::ssize(game.cycle.phone_orders().delivered()); };
    const Int before = waiting();
    const bool taken =
        _front.perform([&] { return game.cycle.phone_orders().store_away(game.save_store, parcels); });
    const Int stored = before - waiting();
    if (taken) _tell_rest(payload, std::ssize(parcels) - stored);
}

void CounterParcels::_tell_rest(const Value& payload, Int without_room) {
    ItemAudio::feedback(*this, Dict{{"kind", payload["kind"]}}, "put");
    if (without_room > 0) return _front.toast(format_text("收了一些，还有%d件放不下。", without_room));
    _front.toast(_front.game.cycle.phone_orders().blocks_opening() ? "东西收好了。"
                                                                   : "柜台清好了，可以开门了。");
}
