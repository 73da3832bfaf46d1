#include "screens/trips/freight_market.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/trips/carried.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_demand_limits.h"
#include "rules/trips/freight_sale.h"
#include "rules/trips/freight_trade.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/kit/goods_scroll.h"
#include "screens/trips/freight_cards.h"
#include "screens/trips/trade_confirmation.h"

using namespace FreightTrade;

static constexpr Size TAB_SIZE{144, 48};
static constexpr float WIDTH = 456, GRID_WIDTH = 432, GREATEST_CELL = 48, LEAST_LIST = 100;
static constexpr Color NOT_FOR_SALE{1, 1, 1, 0.35f};

static const std::string CART = "freight_sale_cart";
static constexpr const char* NOT_WANTED = "对方不收这件物品，或它已留用/装备。";

// A side

FreightSaleGrid::FreightSaleGrid(FreightMarket& market, bool cart) : _market(market), _is_cart(cart) {
    warm_grid = !cart;
}

Value FreightSaleGrid::drag_payload(Point from) {
    Value payload = IllustratedGrid::drag_payload(from);
    if (payload.is_nothing()) return payload;
    if (!_market.may_sell(payload["uid"].whole())) {
        _market.say(NOT_WANTED);
        return {};
    }
    payload.set("type", "freight_sale");
    payload.set("cart", _is_cart);
    return payload;
}

// Wherever it is dropped.
IllustratedGrid::Judgement FreightSaleGrid::judge(Cell /*pointed*/, const Value& payload) const {
    const bool fits = payload["type"] == "freight_sale" && payload["cart"].flag() != _is_cart;
    return {area({0, 0}, dimensions()), fits, fits};
}

void FreightSaleGrid::drop(Point /*at*/, const Value& payload) {
    later([this, uid = payload["uid"].whole()] { _market.choose(uid, _is_cart); });
}

// The page

FreightMarket::FreightMarket(ExplorationPanel& panel)
    : LocationCard({.title = trip(panel.game.state)["demand"]["name"],
                    .name = "FreightMarket",
                    .width = WIDTH,
                    .height = WINDOW}),
      _panel(panel),
      _site(site_of(trip(panel.game.state))) {
    const GameState& state = panel.game.state;
    const Value now = trip(state);
    _grids = Carried::inventories(state, now["bag"].whole(), FreightDelivery::trip_vehicle(now));
    _add_goods();
    _add_footer();
    _refresh();
    // He begins where most is to be earned.
    const auto worth = [&](const std::string& grid) { return income(_wares(grid), now["demand"]); };
    if (!_grids.empty()) _shown = *std::ranges::max_element(_grids, {}, worth);
    _refresh();
    say(panel.said());  // what the way here has cost him
}

FreightSaleGrid& FreightMarket::_add_side(const char* list_name, const char* grid_name, bool cart) {
    auto& list = column().add<GoodsScroll>(list_name, LEAST_LIST);
    list.down = Fit::expand();
    auto& grid = list.add_grid<FreightSaleGrid>(*this, cart);
    grid.name = grid_name;
    on(grid.cell_selected, [this, &grid, cart](Cell cell) {
        if (const Int uid = grid.item_at(cell)) choose(uid, !cart && !_chosen.contains(uid));
    });
    return grid;
}

void FreightMarket::_add_goods() {
    _demand = &text(column(), "", 16, "FreightMarketDemandQuantity");
    _state = &text(column(), "", 15, "FreightMarketDemandStatus");
    _state->style->color = ExpeditionTheme::GOLD;
    _state->set_least_size({0, 22});
    auto& row = column().add<Row>(8.f);
    const auto add_tab = [&](const char* caption, const char* name, std::size_t place) {
        auto& tab = action(row, caption, name, [this, place] {
            _shown = _grids[place];
            _refresh();
        });
        tab.set_enabled(place < _grids.size(), "这次步行，没有载具。");
        tab.set_least_size(TAB_SIZE);
        return &tab;
    };
    _bag_tab = add_tab("背包", "FreightMarketBag", 0);
    _vehicle_tab = add_tab("载具", "FreightMarketVehicle", 1);
    _name = &text(row, "", 16, "FreightMarketInventory");
    _name->wrap(1);
    _name->align = Align::end;
    _name->fill_row();
    _goods = &_add_side("FreightMarketGoodsScroll", "FreightMarketGoods", false);
    text(column(), "待售", 16);
    _for_sale = &_add_side("FreightMarketCartScroll", "FreightMarketCart", true);
    _shown = _grids.empty() ? "" : _grids.front();
}

void FreightMarket::_add_footer() {
    _sum = &text(column(), "", 16, "FreightMarketQuote");
    _notice = &text(column(), "", 15, "FreightMarketNotice");
    _notice->style->color = ExpeditionTheme::GOLD;
    _notice->set_least_size({0, 22});
    auto& sale = column().add<Row>(8.f);
    action(sale, "清空选择", "FreightMarketClear", [this] {
        _chosen = List();
        say("");
        _refresh();
    }).across = Fit::expand();
    _sell_button = &action(sale, "", "FreightMarketConfirm", [this] { _confirm(); }, true);
    _sell_button->across = Fit::expand(2);
    auto& ways = column().add<Row>(8.f);
    action(ways, "回到地图", "FreightMarketMap", [this] { back(); }).across = Fit::expand();
    action(ways, "带货回家", "FreightMarketHome", [&panel = _panel] {
        FreightCards::go_home(panel);
    }).across = Fit::expand();
}

// What he sees

bool FreightMarket::may_sell(Int uid) const {
    const GameState& state = _panel.game.state;
    const Value now = trip(state), item = state.item(uid);
    if (site_of(now) != _site || item.is_nothing() || Carried::is_protected(state, item)) return false;
    return std::ranges::find(_grids, item["inventory"].text()) != _grids.end() &&
           accepts(item, now["demand"]);
}

std::vector<Value> FreightMarket::_wares(const std::string& grid) const {
    std::vector<Value> wares = _panel.game.state.contents(grid);
    std::erase_if(wares, [&](const Value& item) { return !may_sell(item["uid"].whole()); });
    return wares;
}

std::string FreightMarket::_status() const {
    const GameState& state = _panel.game.state;
    const Value call = trip(state)["demand"];
    if (!FreightDemandLimits::available(call)) return "本期需求已收满，求购标记已撤下。可去下一站或回家。";
    if (budget_left(call) == 0) return "本期预算已用完，求购标记已撤下。可去下一站或回家。";
    const std::vector<Value> held = state.contents("hands");
    if (std::ranges::any_of(held, [&](const Value& item) { return accepts(item, call); }))
        return "手里的武器这里也收：回到地图，在「状态」里取下就能卖。";
    const Dict sale = sale_preview(state);
    const bool sells_nothing_more = trip(state)["earned"].whole() > 0 && !sale["error"].text().empty();
    if (!sells_nothing_more) return "";
    if (sale["budget_limited_units"].whole() > 0) return "剩下的预算买不起你带来的货，更便宜的还收。";
    return call["expires"] == state.day ? "本次暂无可售货物，营地仍有需求，求购今天到期。"
                                        : "本次暂无可售货物，营地仍有需求，可补货再送。";
}

void FreightMarket::_refresh() {
    const GameState& state = _panel.game.state;
    const Value call = trip(state)["demand"];
    List left;
    for (const Value& uid : _chosen.list())
        if (may_sell(uid.whole())) left.push(uid);
    _chosen = left;
    _quote = selection_preview(state, _chosen);
    _demand->set_text(format_text("剩余/总需求：%s\n%s报价", demand_label(call), multiplier_label(call)));
    _state->set_text(_status());
    ExpeditionTheme::tile(*_bag_tab, !_grids.empty() && _shown == _grids[0]);
    ExpeditionTheme::tile(*_vehicle_tab, _grids.size() > 1 && _shown == _grids[1]);
    _name->set_text(Carried::inventory_name(state, _shown));
    // Nobody drives home with what he could have sold, only because it lies in the other one.
    const auto count = [&](std::size_t place) {
        const std::size_t wares = place < _grids.size() ? _wares(_grids[place]).size() : 0;
        return wares > 0 ? format_text(" · 可卖%d件", wares) : "";
    };
    _bag_tab->set_caption("背包" + count(0));
    _vehicle_tab->set_caption("载具" + count(1));

    const Int columns = std::max<Int>(4, state.inventories[_shown]["size"].cell().x);
    const float edge = std::min(GREATEST_CELL, std::floor(GRID_WIDTH / static_cast<float>(columns)));
    _show_goods(edge);
    _show_cart(edge);

    std::string sum = format_text("已选%d件 · 收入%d\n预算%d · 现金%d", _chosen.size(), _quote["total"],
                                  budget_left(call), state.cash);
    if (const Int kept = _quote["remaining_units"].whole(); kept > 0)
        sum += format_text("\n先选的先卖；受需求/预算限制，保留%d份", kept);
    _sum->set_text(sum);
    const Int total = _quote["total"].whole();
    _sell_button->set_caption(TradeConfirmation::needs_review(total) ? format_text("核对出售 · %d", total)
                                                                     : format_text("出售并收款 · %d", total));
    _sell_button->set_enabled(_quote["error"].text().empty() && _panel.game.can_act(), _quote["error"]);
}

void FreightMarket::_show_goods(float edge) {
    _goods->open_inventory(_panel.game.state, _shown, this);
    _goods->set_least_size(_goods->dimensions() * edge);
    for (const Value& item : _goods->entries()) {
        const Int uid = item["uid"].whole();
        _goods->set_item_tint(uid, _chosen.contains(uid) || !may_sell(uid) ? NOT_FOR_SALE : Color::WHITE);
    }
}

void FreightMarket::_show_cart(float edge) {
    constexpr Int ROOM = 60, LEAST_ROWS = 2;
    const GameState& state = _panel.game.state;
    const Int columns = std::max<Int>(4, state.inventories[_shown]["size"].cell().x);
    GameState cart;
    cart.individual_items = true;
    cart.day = state.day;
    cart.inventories = Dict{{CART, Dict{{"size", Cell(columns, ROOM)}, {"kind", "bag"}, {"owner", 0}}}};
    Int rows = LEAST_ROWS;
    for (const Value& uid : _chosen.list()) {
        const Value& item = state.item(uid.whole());
        const bool rotated = item["rotated"].flag();
        const Cell cell = cart.first_space(item["kind"], CART, rotated, 0, item["state"]);
        Value copy = item;
        copy.set("inventory", CART);
        copy.set("x", cell.x);
        copy.set("y", cell.y);
        cart.store_item(copy);
        rows = std::max<Int>(rows, cell.y + ItemCatalog::item_footprint(item).y);
    }
    cart.inventories.edit(CART)["size"] = Cell(columns, rows);
    _cart.take_over(cart);
    _cart.day = state.day;
    _for_sale->open_inventory(_cart, CART, this);
    _for_sale->set_least_size(_for_sale->dimensions() * edge);
}

void FreightMarket::say(const std::string& text) { _notice->set_text(text); }

// What he does

void FreightMarket::choose(Int uid, bool add) {
    const GameState& state = _panel.game.state;
    if (!may_sell(uid)) return say(NOT_WANTED);
    List left;
    for (const Value& other : _chosen.list())
        if (other != uid) left.push(other);
    if (add) left.push(uid);
    _chosen = left;
    const Value& item = state.item(uid);
    say(add ? format_text("%s · %d/份", LivingResources::display_name(item),
                          unit_price(item, trip(state)["demand"]))
            : "");
    _refresh();
}

void FreightMarket::drag_finished(const std::string& error) {
    if (!error.empty()) say(error);
}

void FreightMarket::_confirm() {
    _refresh();
    if (!_quote["error"].text().empty()) return;
    const Int total = _quote["total"].whole();
    if (!TradeConfirmation::needs_review(total)) return _sell(_quote);
    ExplorationConfirmation::ask(
        *this,
        {.name = "FreightSaleQuestion",
         .title = "确认出售",
         .text = format_text("出售已选货物，收入%d现金。\n没选的货物仍由你带着，卖完你还在营地。", total),
         .accept = "确认出售",
         .cancel = "再看看"},
        [this, quote = _quote] { _sell(quote); });
}

void FreightMarket::_sell(Value quote) {
    const std::string refusal = _panel.game.act("freight_sell_selected", quote);
    if (!refusal.empty()) return say(refusal);
    _chosen = List();
    _refresh();
    const bool is_over = !demand_open(trip(_panel.game.state)["demand"], _panel.game.state.day);
    say(format_text("已售 · 收入%d%s", quote["total"], is_over ? " · 求购标记已撤下" : ""));
}
