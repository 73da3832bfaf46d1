/*
 * Runs a merchant's store as a card around a plan: what the player picks is laid into the plan
 * first, and shelf, storage, bill and buttons are drawn from it by _show(). A change to the plan
 * or to the game's state therefore has to be followed by _show(). The constructor builds the parts
 * from top to bottom and begins an empty plan; entered() draws them once the card has its size.
 * Leaving settles first, which ends the chance to undo a purchase and lets go of what was only
 * planned.
 */
#include "screens/trips/merchant_store.h"

#include <algorithm>

#include "base/text.h"
#include "rules/fishing/flavor_copy.h"
#include "rules/items/item_catalog.h"
#include "rules/trade/trading.h"
#include "rules/trips/carried.h"
#include "rules/trips/merchant_friendship.h"
#include "rules/trips/merchant_purchase.h"
#include "rules/trips/merchant_stock.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/vehicles.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/fish_gifts.h"
#include "screens/fishing/han_guide.h"
#include "screens/kit/goods_scroll.h"
#include "screens/shop/transaction_feedback.h"
#include "screens/trips/merchant_gifts.h"
#include "screens/trips/trade_confirmation.h"

static constexpr float WIDTH = 456, HEIGHT = 900;
static constexpr float CELL = 49;                       // "好感20" finds room in it
// For the shelf this is the least height, 3 × 49 = 147, and it grows with the card; for the
// storage it is the most, and what lies further down is scrolled to.
static constexpr int SHELF_ROWS = 3, STORAGE_ROWS = 6;  // that are always seen, if there are as many
static constexpr float LINE = 22;

// Both lookups are taken for granted, so the store may only be made while a visit to a known
// merchant stands in the state.
static const MapMerchants::Merchant& host(const ExplorationPanel& panel) {
    return *MapMerchants::find(MapMerchants::visit(panel.game.state)["merchant"]);
}

// Once he has left, even for a moment, he can't give back any more what he bought. If that can't be written
// down he goes all the same: his next way sees to it.
static void close_the_deal(ExplorationPanel& panel) {
    const Value receipt = panel.game.state.inventories["shop"]["merchant_reset"];
    // Without a receipt there is nothing to close. The token ties the order to the purchase that
    // the receipt is for.
    if (!receipt.empty()) panel.game.act("merchant_finish", Dict{{"token", receipt["token"]}});
}

// Bag and vehicle are those recorded for the visit, not the panel's present choice, and they stay
// the same while the card is open.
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
    // A receipt from an earlier stay is closed before anything is shown, so the reset button only
    // reaches purchases made since this card was opened.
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

void MerchantStore::entered() {
    // Sizes and positions are needed by _fill_room(), so it runs after the base class has entered
    // and not in the constructor.
    LocationCard::entered();
    _fill_room();
}

void MerchantStore::notice(Notice notice) {
    LocationCard::notice(notice);
    if (notice == Notice::window_resized) _fill_room();
}

// The shelf fills the room that it has, and money comes and goes beside the title.
void MerchantStore::_fill_room() {
    constexpr Point BESIDE_TITLE{-22, 2};
    // The column's place is known in window coordinates and is converted to the card's own, in
    // which the coin is placed.
    const Point corner = from_window(column().window_rect().position);
    _coin->place({corner + BESIDE_TITLE, _coin->size()});
    // Drawn again at each change of size, because the number of shelf rows follows from the height
    // of the list. The words about the fisherman come after it, as their length depends on the
    // room the shelf leaves.
    _show();
    if (_about_fisher) _describe_fisher();
}

// Beside a large vehicle there is room for a sentence in a small window.
void MerchantStore::_describe_fisher() {
    const std::string words = FlavorCopy::HAN, stop = "。";
    // The whole text is set first and measured; only if the list would then scroll is it cut after
    // its first full stop. The stop is a string of three bytes in UTF-8, so its size is added:
    // found at byte 30, it leaves 33. A larger window gets the whole text back.
    _about_fisher->set_text(words);
    if (_shelf_list->farthest().y > 0)
        _about_fisher->set_text(words.substr(0, words.find(stop) + stop.size()));
}

// Planned packs never left the merchant, so nothing has to be undone for them; he is only told. An
// empty plan says nothing.
void MerchantStore::_settle() {
    close_the_deal(_panel);
    if (!_plan->layout().empty()) _panel.say(GIVEN_BACK);
}

void MerchantStore::leave() {
    // Settling reads the plan, so it comes before the card is closed.
    _settle();
    _panel.close_card();
}

void MerchantStore::_give_fish() {
    _settle();
    FishGifts::open(_panel);
}

// Its parts

void MerchantStore::_add_top() {
    auto& row = column().add<Row>(8.f);
    auto& facts = row.add<Column>(4.f);
    facts.fill_row();
    _stock = &text(facts, "", 15, "MerchantStock");
    _cash = &ExpeditionTheme::add_text(row, "", 15, ExpeditionTheme::GOLD);
    _cash->name = "MerchantCash";
    // Only the arms dealer has the friendship line and the gift button. For the others _show()
    // stops at the missing _friendship before it touches either.
    if (merchant.id != "arms") return;
    _friendship = &text(facts, "", 15, "ArmsFriendship");
    _gift_button = &action(row, "送礼", "OpenGifts", [this] { MerchantGifts::open(_panel, *this); });
}

void MerchantStore::_add_fisher() {
    auto& row = column().add<Row>(8.f);
    text(row, format_text("老韩好感 %d / 100", _panel.game.trading.relationships.score("fisher_han")), 15,
         "FisherFriendship")
        .across = Fit::expand();
    action(row, "请教钓鱼", "AskFisher", [this] { HanGuide::open(_panel.game); }).across = Fit::expand();
    action(row, "送鱼", "GiveFish", [this] { _give_fish(); }).across = Fit::expand();
    // Put off with later(), since this runs inside the constructor, when the shelf and everything
    // below it don't exist yet.
    later([this] { HanGuide::offer(_panel.game); });
}

// What the fisherman is like stands below his shelf, of which no row is cut.
void MerchantStore::_add_shelf() {
    const bool is_fisher = merchant.id == "fisher";
    if (is_fisher) _add_fisher();
    _shelf_list = &column().add<GoodsScroll>("MerchantShelfScroll", SHELF_ROWS * CELL);
    _shelf_list->down = Fit::expand();
    auto& rows = _shelf_list->add<Column>(6.f);
    _shelf = &rows.add<MerchantShelf>(*this, "MerchantShelf");
    _shelf->warm_grid = true;
    _shelf->across = Fit::center();
    if (is_fisher) _about_fisher = &text(rows, "", 15, "AboutFisher");
    // An empty kind means that no goods lie in the cell. Faded goods have a kind too and reach
    // _choose() like the others.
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
    _vehicle_tab->tooltip = "切换到载具的储物空间";
    auto& line = column().add<Row>(8.f);
    _space = &text(line, "", 15, "MerchantStorageName");
    _space->fill_row();
    _bill = &ExpeditionTheme::add_text(line, "", 15, ExpeditionTheme::GOLD);
    _bill->name = "MerchantBill";
}

// As high as the larger of the two, so that nothing moves when he changes from one to the other.
void MerchantStore::_add_storage() {
    // With a bag of 4 rows and a vehicle of 8, the larger is 8, cut to 6, which makes the list 6 ×
    // 49 = 294 high for both.
    const GameState& state = _panel.game.state;
    int rows = 0;
    for (const std::string& carried : Carried::inventories(state, _bag, _vehicle))
        rows = std::max(rows, state.inventories[carried]["size"].cell().y);
    auto& list = column().add<GoodsScroll>("MerchantStorageScroll",
                                           static_cast<float>(std::min(rows, STORAGE_ROWS)) * CELL);
    _storage = &list.add_grid<MerchantGrid>(*this, "MerchantStorage");
    on(_storage->cell_selected, [this](Cell cell) { _tap(cell); });
}

void MerchantStore::_add_footer() {
    _notice = &text(column(), "", 15, "MerchantNotice");
    _notice->wrap(1);
    // The line keeps its height while empty, so the buttons below don't jump when a message
    // appears.
    _notice->set_least_size({0, LINE});
    auto& row = column().add<Row>(8.f);
    _buy_button = &action(row, "", "BuyFromMerchant", [this] { _ask_to_buy(); }, true);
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
    // The bill covers the whole cart, and its count, total and error serve all the lines and
    // buttons below, so they can't contradict each other.
    const MapMerchants::Bill due = MapMerchants::bill(_panel.game.cycle, merchant.id, _plan->cart());
    ++_revision;
    // The storage is drawn from this state, which has the planned packs lying in it, and not from
    // the game's.
    _shown.take_over(_plan->carried());
    _shown.day = state.day;
    // Planned packs are taken off as if they were sold: with 40 left and 3 planned it says 37.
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
    // The bill's error only fills an empty line, so it doesn't replace the message that an action
    // has just left there.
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
    // If today's gifts are used up, that is the reason given, even when the friendship is full as
    // well.
    _gift_button->set_enabled(
        gifts < MapMerchants::MOST_GIFTS && score < MapMerchants::MOST_FRIENDSHIP,
        gifts < MapMerchants::MOST_GIFTS ? "已经很熟了，不用再送礼啦。" : "今天已收3次，明天再来");
    _gift_button->tooltip = "只收随身带来的烟酒，礼物越贵，好感增加越多";
}

void MerchantStore::_show_shelf() {
    const DayCycle& cycle = _panel.game.cycle;
    // The cart is subtracted from the stock, so a pack leaves the shelf as soon as it is planned
    // and returns when it is taken back.
    const Dict stock = MapMerchants::stock(cycle.state, merchant.id), cart = _plan->cart();
    std::vector<MerchantShelf::Offer> goods;
    for (const auto& [kind, full] : merchant.goods.dict()) {
        const std::string name(kind.text());
        // An open good is passed with friendship 0, which the shelf reads as for sale. For a
        // locked one the score it requires takes the place of the price.
        const bool is_locked = !MapMerchants::purchase_lock(cycle, merchant.id, name).empty();
        goods.push_back({.kind = name,
                         .price = MapMerchants::price(name),
                         .packs = std::max<Int>(0, stock[name].whole() - cart[name].whole()),
                         .friendship = is_locked ? MapMerchants::required_score(merchant.id, name) : 0});
    }
    // The fisherman's shelf asks for just three rows, because the text about him follows it.
    // Elsewhere empty rows fill the list: a height of 300 gives 300 / 49, cut to 6.
    const int rows = merchant.id == "fisher" ? SHELF_ROWS : static_cast<int>(_shelf_list->size().y / CELL);
    _shelf->show_goods(goods, cycle.state, rows);
    // The dimensions are known only after show_goods(), which may have needed more rows than were
    // asked for.
    _shelf->set_least_size(_shelf->dimensions() * CELL);
}

void MerchantStore::_show_storage() {
    // The plan's target is the inventory on view, so the same value decides which grid, caption
    // and tab are shown.
    const std::string& target = _plan->target;
    const Cell size = _shown.inventories[target]["size"].cell();
    std::vector<Value> things;
    for (const Value& thing : _shown.contents(target)) {
        Dict entry = thing;
        // An entry that holds planned packs gets a mark on its copy, by which
        // MerchantGrid::dress() fades it.
        if (!packs_in(thing["uid"].whole()).empty()) entry.set("planned", true);
        things.emplace_back(entry);
    }
    _storage->bind_drag(&_shown, target, this);
    _storage->show_inventory(size, things, 0, _shown.day);
    _storage->set_least_size(size * CELL);
    _space->set_text(
        format_text("我的%s · %d×%d", Carried::inventory_name(_panel.game.state, target), size.x, size.y));
    const bool into_bag = target == _panel.game.state.inner_id(_bag);
    ExpeditionTheme::tile(*_bag_tab, into_bag);
    ExpeditionTheme::tile(*_vehicle_tab, !into_bag);
    _vehicle_tab->set_enabled(_vehicle != "walk", "本次没有携带载具");
}

void MerchantStore::_show_reset() {
    // One button does two things. While something is planned it gives that back, and the last
    // purchase can't be undone until the plan is empty.
    if (!_plan->layout().empty()) {
        _reset_button->set_enabled(_panel.game.can_act());
        _reset_button->tooltip = "退回待购物品";
        return;
    }
    // With an empty plan the preview decides whether the last purchase can still be undone, and
    // supplies the refusal as well as the cash and goods for the tooltip.
    const Dict undo = MapMerchants::preview_reset(_panel.game.cycle, merchant.id);
    const std::string& refusal = undo["error"];
    _reset_button->set_enabled(refusal.empty() && _panel.game.can_act(), refusal);
    _reset_button->tooltip =
        format_text("撤回最近成交 · 退回%d现金与%d件货物", undo["total"].whole(), undo["count"].whole());
}
