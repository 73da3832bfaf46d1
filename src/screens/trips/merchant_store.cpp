#include "screens/trips/merchant_store.h"

#include <algorithm>

#include "base/text.h"
#include "rules/fishing/flavor_copy.h"
#include "rules/items/item_catalog.h"
#include "rules/trade/trading.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/merchant_friendship.h"
#include "rules/trips/merchant_purchase.h"
#include "rules/trips/merchant_stock.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/vehicles.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/kit/item_drag.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/shop/transaction_feedback.h"
#include "screens/trips/merchant_chooser.h"
#include "screens/trips/merchant_gifts.h"
#include "screens/trips/trade_confirmation.h"

static constexpr float WIDTH = 456, HEIGHT = 900;
static constexpr float CELL = 49;                       // "好感20" finds room in it
static constexpr int SHELF_ROWS = 3, STORAGE_ROWS = 6;  // that are seen at least
static constexpr float LINE = 22;

static const MapMerchants::Merchant& host(const ExplorationPanel& panel) {
    return *MapMerchants::find(MapMerchants::visit(panel.game.state)["merchant"]);
}

// Once he has left, even for a moment, he can't give back any more what he bought. If that can't be written
// down he goes all the same: his next way sees to it.
static void close_the_deal(ExplorationPanel& panel) {
    const Value receipt = panel.game.state.inventories["shop"]["merchant_reset"];
    if (!receipt.empty()) panel.perform("merchant_finish", Dict{{"token", receipt["token"]}});
}

MerchantStore::MerchantStore(ExplorationPanel& panel)
    : LocationCard({.title = host(panel).name,
                    .name = "MerchantStore",
                    .width = WIDTH,
                    .height = HEIGHT,
                    .back = [this] { leave(); }}),
      merchant(host(panel)),
      _panel(panel),
      _bag(MapMerchants::visit(panel.game.state)["bag"].whole()),
      _vehicle(MapMerchants::visit(panel.game.state)["vehicle"]) {
    close_the_deal(panel);
    column().set_gap(6);
    _add_top();
    _add_shelf();
    _add_tabs();
    _add_storage();
    _add_footer();
    _coin = &add<TransactionFeedback>();
    _begin_plan({});
}

// The shelf fills the room that it has.
void MerchantStore::entered() {
    LocationCard::entered();
    _show();
}

void MerchantStore::notice(Notice notice) {
    LocationCard::notice(notice);
    if (notice == Notice::window_resized) _show();
}

void MerchantStore::leave() {
    close_the_deal(_panel);
    _panel.close_card();
}

// Its parts

void MerchantStore::_add_top() {
    auto& row = column().add<Row>(8.f);
    auto& facts = row.add<Column>(4.f);
    facts.fill_row();
    _stock = &text(facts, "", 15, "MerchantStock");
    _cash = &ExpeditionTheme::add_text(row, "", 15, ExpeditionTheme::GOLD);
    _cash->name = "MerchantCash";
    if (merchant.id != "arms") return;
    _friendship = &text(facts, "", 15, "ArmsFriendship");
    _gift_button = &action(row, "送礼", "OpenGifts", [this] { MerchantGifts::open(_panel, *this); });
}

// What the fisherman is like scrolls with his shelf.
void MerchantStore::_add_shelf() {
    _shelf_list = &column().add<SmoothScroll>("MerchantShelfScroll");
    _shelf_list->down = Fit::expand();
    _shelf_list->set_least_size({0, SHELF_ROWS * CELL});
    _shelf_list->mouse_item_scroll = _shelf_list->prefer_item_mouse_drag = true;
    auto& rows = _shelf_list->add<Column>(6.f);
    if (merchant.id == "fisher") {
        text(rows, FlavorCopy::HAN, 15);
        text(rows, format_text("老韩好感 %d / 100", _panel.game.trading.relationships.score("fisher_han")),
             15, "FisherFriendship");
    }
    _shelf = &rows.add<MerchantShelf>(*this, "MerchantShelf");
    _shelf->warm_grid = true;
    _shelf->across = Fit::center();
    on(_shelf->cell_selected, [this](Cell cell) {
        if (const std::string kind = _shelf->kind_at(cell); !kind.empty()) _choose(kind);
    });
    _item = &text(column(), "点商品选数量，或直接拖入下方。", 15, "MerchantItem");
    _item->wrap(1);
}

Button& MerchantStore::_add_tab(Row& row, const std::string& caption, const std::string& name,
                                std::function<void()> pressed) {
    auto& tab = action(row, caption, name, std::move(pressed));
    tab.across = Fit::expand();
    return tab;
}

void MerchantStore::_add_tabs() {
    auto& tabs = column().add<Row>(8.f);
    _bag_tab = &_add_tab(tabs, "背包", "StoreIntoBag", [this] { _switch(false); });
    _reset_button = &_add_tab(tabs, "重置", "ResetPurchase", [this] { _reset(); });
    _vehicle_tab = &_add_tab(tabs, "载具", "StoreIntoVehicle", [this] { _switch(true); });
    auto& line = column().add<Row>(8.f);
    _space = &text(line, "", 15, "MerchantStorageName");
    _space->fill_row();
    _bill = &ExpeditionTheme::add_text(line, "", 15, ExpeditionTheme::GOLD);
    _bill->name = "MerchantBill";
}

void MerchantStore::_add_storage() {
    auto& list = column().add<SmoothScroll>("MerchantStorageScroll");
    list.set_least_size({0, STORAGE_ROWS * CELL});
    list.mouse_item_scroll = list.prefer_item_mouse_drag = true;
    _storage = &list.add<Column>(0.f).add<MerchantGrid>(*this, "MerchantStorage");
    _storage->across = Fit::center();
    on(_storage->cell_selected, [this](Cell cell) { _tap(cell); });
}

void MerchantStore::_add_footer() {
    _notice = &text(column(), "", 15, "MerchantNotice");
    _notice->wrap(1);
    _notice->set_least_size({0, LINE});
    auto& row = column().add<Row>(8.f);
    _buy_button = &action(
        row, "", "BuyFromMerchant", [this] { _ask_to_buy(); }, true);
    _buy_button->across = Fit::expand(3);
    action(row, "返回大地图", "LeaveMerchant", [this] { leave(); }).across = Fit::expand(2);
}

// What he sees

void MerchantStore::refresh() {
    _begin_plan(_plan->layout());
    _show();
}

void MerchantStore::_show() {
    const GameState& state = _panel.game.state;
    const MapMerchants::Bill due = MapMerchants::bill(_panel.game.cycle, merchant.id, _plan->cart());
    ++_revision;
    _shown.take_over(_plan->carried());
    _shown.day = state.day;
    _stock->set_text(format_text("店铺 · %d件可选 · 第%d天补货",
                                 MapMerchants::remaining(state, merchant.id) - due.count,
                                 MapMerchants::next_refresh(state)));
    _cash->set_text(format_text("现金 %d", state.cash));
    if (!_tapped.empty()) {
        const Int pack = MapMerchants::pack_size(_tapped);
        _item->set_text(ItemCatalog::name_of(_tapped) + (pack > 1 ? format_text("（%d发）", pack) : "") +
                        format_text(" · 售价%d", MapMerchants::price(_tapped)));
    }
    _show_shelf();
    _show_storage();
    _bill->set_text(format_text("待购%d件 · 支付%d", due.count, due.total));
    const bool is_empty = _plan->layout().empty();
    if (!is_empty && _notice->text().empty()) _say(due.error);
    const std::string step = TradeConfirmation::needs_review(due.total) ? "核对购买" : "购买并付款";
    _buy_button->set_caption(is_empty ? "选好后购买" : step + format_text(" · %d", due.total));
    _buy_button->set_enabled(due.error.empty() && _panel.game.can_act(), due.error);
    _show_reset();
    if (!_friendship) return;
    const Dict friendship = MapMerchants::friendship(state);
    const Int gifts = friendship["gifts"].whole(), score = friendship["score"].whole();
    _friendship->set_text(
        format_text("好感 %d / 100 · 今日可送%d次", score, MapMerchants::MOST_GIFTS - gifts));
    _gift_button->set_enabled(
        gifts < MapMerchants::MOST_GIFTS && score < MapMerchants::MOST_FRIENDSHIP,
        gifts < MapMerchants::MOST_GIFTS ? "已经很熟了，不用再送礼啦。" : "今天已收3次，明天再来");
    _gift_button->tooltip = "只收随身带来的烟酒，礼物越贵，好感增加越多";
}

void MerchantStore::_show_shelf() {
    const DayCycle& cycle = _panel.game.cycle;
    const Dict stock = MapMerchants::stock(cycle.state, merchant.id), cart = _plan->cart();
    std::vector<MerchantShelf::Offer> goods;
    for (const auto& [kind, full] : merchant.goods.dict()) {
        const std::string name(kind.text());
        const bool is_locked = !MapMerchants::purchase_lock(cycle, merchant.id, name).empty();
        goods.push_back({.kind = name,
                         .price = MapMerchants::price(name),
                         .packs = std::max<Int>(0, stock[name].whole() - cart[name].whole()),
                         .friendship = is_locked ? MapMerchants::required_score(merchant.id, name) : 0});
    }
    const int rows = merchant.id == "fisher" ? SHELF_ROWS : static_cast<int>(_shelf_list->size().y / CELL);
    _shelf->show_goods(goods, cycle.state, rows);
    _shelf->set_least_size(_shelf->dimensions() * CELL);
}

void MerchantStore::_show_storage() {
    const std::string& target = _plan->target;
    const Cell size = _shown.inventories[target]["size"].cell();
    std::vector<Value> things;
    for (const Value& thing : _shown.contents(target)) {
        Dict entry = thing;
        if (!packs_in(thing["uid"].whole()).empty()) entry.set("planned", true);
        things.emplace_back(entry);
    }
    _storage->bind_drag(&_shown, target, this);
    _storage->show_inventory(size, things, 0, _shown.day);
    _storage->set_least_size(size * CELL);
    _space->set_text(format_text("我的%s · %d×%d", FreightDelivery::inventory_name(_panel.game.state, target),
                                 size.x, size.y));
    const bool into_bag = target == _panel.game.state.inner_id(_bag);
    ExpeditionTheme::tile(*_bag_tab, into_bag);
    ExpeditionTheme::tile(*_vehicle_tab, !into_bag);
    _vehicle_tab->set_enabled(_vehicle != "walk", "本次没有携带载具");
}

void MerchantStore::_show_reset() {
    if (!_plan->layout().empty()) {
        _reset_button->set_enabled(_panel.game.can_act());
        _reset_button->tooltip = "退回待购物品";
        return;
    }
    const Dict undo = MapMerchants::preview_reset(_panel.game.cycle, merchant.id);
    const std::string& refusal = undo["error"];
    _reset_button->set_enabled(refusal.empty() && _panel.game.can_act(), refusal);
    _reset_button->tooltip =
        format_text("撤回最近成交 · 退回%d现金与%d件货物", undo["total"].whole(), undo["count"].whole());
}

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
    const std::string refusal = _panel.perform(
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
    if (_panel.shops_into_vehicle == to_vehicle) return;
    _panel.shops_into_vehicle = to_vehicle;
    _begin_plan({});
    _say("");
    _show();
}

void MerchantStore::_begin_plan(const List& layout) {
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
                             total, FreightDelivery::inventory_name(_panel.game.state, _plan->target)),
         .accept = "确认购买",
         .cancel = "再看看"},
        [this, quote] { later([this, quote] { _buy(quote); }); });
}

void MerchantStore::_buy(const Value& quote) {
    const std::string refusal = _panel.perform("merchant_buy", quote);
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
    const std::string refusal = _panel.perform("merchant_reset", undo);
    const Int total = undo["total"].whole();
    _say(refusal.empty()
             ? format_text("已撤回成交 · 退回%d现金，%d件货物回到店铺。", total, undo["count"].whole())
             : refusal);
    if (refusal.empty()) _coin->show_amount(total);
    refresh();
}
