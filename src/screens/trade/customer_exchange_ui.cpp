#include "screens/trade/customer_exchange_ui.h"

#include <algorithm>
#include <unordered_set>

#include "base/text.h"
#include "rules/items/living_resources.h"
#include "rules/livestock/livestock.h"
#include "rules/trade/bought_goods.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/customer_exchange.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/trading.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/kit/thing_tile.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_item_info.h"
#include "screens/trade/customer_trade_ui.h"
#include "screens/trade/page_buttons.h"
#include "screens/trade/sale_groups.h"
#include "screens/trade/trade_colors.h"

static constexpr Size STEP{48, 48};
static constexpr float UNITS_WIDTH = 32;

using namespace TradeColors;

bool CustomerExchangeUi::has_something_to_swap(const Value& customer) {
    return CustomerExchange::willing(customer) && CustomerTradeRoles::wants_something(customer) &&
           CustomerTradeRoles::brings_something(customer);
}

void CustomerExchangeUi::start(ShopFront& front) {
    const Value& customer = front.game.trading.customer();
    if (!front.can_act() || customer.empty() || !CustomerExchange::willing(customer)) return;
    front.open_popup({.width = 440, .greatest_height = 582, .top = 266, .of_wood = true}, "以物换物")
        .add<CustomerExchangeUi>(front);
}

CustomerExchangeUi::CustomerExchangeUi(ShopFront& front)
    : Column(10.f, "CustomerExchangeUi"), _front(front), _customer(front.game.trading.customer_id()) {
    Trading& trading = front.game.trading;
    front.popup.given_up = [&trading] { trading.clear_basket(); };
    (trading.mode == "sell" ? _own : _his).chosen = trading.basket;
    trading.clear_basket();
    _show();
}

// What is given and taken

ExchangeQuote CustomerExchangeUi::_quote(bool waive) const {
    return CustomerExchange::quote(_front.game.trading, _own.chosen, _his.chosen, waive);
}

// All that he could be given. Asking for every stack of a full shop takes too long to do it with each tap.
const std::vector<CustomerExchangeUi::Goods>& CustomerExchangeUi::_goods() {
    const Trading& trading = _front.game.trading;
    const Value &items = trading.state.items(), &customer = trading.customer();
    if (items.shares_with(_judged_items) && customer.shares_with(_judged_customer)) return _judged;
    _judged_items = items;
    _judged_customer = customer;
    _judged.clear();
    std::unordered_set<Int> counted;
    for (const auto& [key, item] : items.dict()) {
        const Int uid = key.whole();
        if (counted.contains(uid)) continue;
        Goods goods{.stacks = SaleGroups::sale_group_uids(trading.state, uid)};
        if (goods.stacks.empty()) continue;
        counted.insert(goods.stacks.begin(), goods.stacks.end());
        for (const Int stack : goods.stacks) goods.units += trading.state.item(stack)["quantity"].whole();
        goods.is_wanted = CustomerExchange::quote(trading, Dict{{uid, 1}}, Dict(), true).error.empty();
        _judged.push_back(std::move(goods));
    }
    return _judged;
}

// Where the next unit of a line comes from, or goes back to.
Value CustomerExchangeUi::_stack(const Value& key, Int amount) {
    if (!_gives) return key;
    const GameState& state = _front.game.state;
    for (const Goods& goods : _goods()) {
        if (key != goods.stacks[0]) continue;
        return amount > 0 ? SaleGroups::next_to_add(state, _own.chosen, goods.stacks)
                          : SaleGroups::next_to_take_back(state, _own.chosen, goods.stacks);
    }
    return 0;
}

std::string CustomerExchangeUi::add_error(const Value& key) {
    Dict give = _own.chosen, take = _his.chosen;
    (_gives ? give : take).edit()[_stack(key, 1)] += 1;
    const std::string error = CustomerExchange::quote(_front.game.trading, give, take, true).error;
    return error == ExchangeQuote::OVER_CASH ? "" : error;  // he may still give more for it
}

void CustomerExchangeUi::change(const Value& key, Int amount) {
    if (!_front.can_act() || _front.game.cycle.is_away()) return;
    if (amount > 0)
        if (std::string refusal = add_error(key); !refusal.empty()) return _front.toast(refusal);
    Dict& chosen = _side().chosen;
    const Value stack = _stack(key, amount);
    chosen.edit()[stack] += amount;
    if (chosen[stack].whole() <= 0) chosen.erase(stack);
    _show();
}

void CustomerExchangeUi::commit(bool waive) {
    Main& game = _front.game;
    _front.counter.settle([&] {
        return CounterActions::exchange_trade(game.cycle, game.save_store, _customer, _own.chosen,
                                              _his.chosen, waive);
    });
}

// The page

// All that he would take.
std::vector<CustomerExchangeUi::Line> CustomerExchangeUi::_own_lines() {
    std::vector<Line> lines;
    for (const Goods& goods : _goods()) {
        const Int first = goods.stacks[0];
        Line line{first, _front.game.state.item(first), 0, goods.units};
        for (const Int stack : goods.stacks) line.units += _own.chosen[stack].whole();
        if (line.units > 0 || goods.is_wanted) lines.push_back(line);
    }
    return lines;
}

// All that he has brought.
std::vector<CustomerExchangeUi::Line> CustomerExchangeUi::_his_lines() const {
    std::vector<Line> lines;
    const Value& customer = _front.game.trading.customer();
    for (const Value& offer : customer["offers"].list())
        if (const Int left = offer["quantity"].whole(); left > 0)
            lines.push_back(
                {offer["id"], BoughtGoods::as_item(customer, offer), _his.chosen[offer["id"]].whole(), left});
    return lines;
}

// What was chosen from the start stands first, and no line moves when its number changes.
std::vector<CustomerExchangeUi::Line> CustomerExchangeUi::_lines() {
    Side& side = _side();
    std::vector<Line> lines = _gives ? _own_lines() : _his_lines();
    if (side.places.empty()) std::ranges::stable_sort(lines, std::greater(), &Line::units);
    for (const Line& line : lines)
        if (!side.places.has(line.key)) side.places.set(line.key, side.places.size());
    std::ranges::sort(lines, {}, [&](const Line& line) { return side.places[line.key].whole(); });
    return lines;
}

// The shop's floor can be reached meanwhile, and stacks on it merged.
void CustomerExchangeUi::_forget_what_is_gone() {
    for (const Dict chosen = _own.chosen; const auto& [uid, units] : chosen.dict())
        if (!_front.game.state.has_item(uid.whole())) _own.chosen.erase(uid);
}

void CustomerExchangeUi::_show() {
    _forget_what_is_gone();
    free_children();
    const std::vector<Line> lines = _lines();
    if (lines.empty()) _front.label(*this, "没有对方需要的可交换物品。");
    for (const Line& line : _side().turner.page_of(lines)) _add_line(line);

    Column &header = _front.popup.fixed_header(), &footer = _front.popup.fixed_footer();
    header.free_children();
    footer.free_children();
    _add_tabs(header);
    const ExchangeQuote quote = _quote(false);
    PageButtons::add(_front, footer, _side().turner, [this] { _show_from_top(); });
    _add_sum(footer, quote);
    _add_decisions(footer, quote);
}

void CustomerExchangeUi::_add_line(const Line& line) {
    auto& row = add<Row>(4.f);
    auto tell = [this, item = line.item, maximum = line.maximum] {
        CustomerItemInfo::open(_front, item, format_text("数量 %d", maximum));
    };
    const Int price = _gives ? _front.game.trading.sell_price(line.item) : line.item["price"].whole();
    const std::string name = LivingResources::display_name(line.item);
    auto& thing = _front.customer_ui.button(row, "", tell);
    thing.style->normal = thing.style->hover = thing.style->pressed = Box::empty();
    thing.across = Fit::expand();
    auto& inside = thing.add<Margins>();
    inside.fill();
    std::string about = format_text("%s ×%d\n单价 %d", name, line.maximum, price);
    if (const std::string marks = Livestock::marks(line.item); !marks.empty()) about += " · " + marks;
    ThingTile::add(inside, ShopArt::item_texture(line.item), about);

    auto add_step = [&](const char* caption, Int amount, const char* name) -> TouchActionButton& {
        auto& button = _front.customer_ui.button(row, caption, name + to_text(line.key),
                                                 [this, key = line.key, amount] { change(key, amount); });
        button.style->least = STEP;
        button.style->font = Font{20};
        return button;
    };
    add_step("−", -1, "ExchangeMinus_").set_enabled(line.units > 0);
    auto& count = row.add<Label>(format_text("%d", line.units), Font{18, true});
    count.set_least_size({UNITS_WIDTH, 0});
    count.align = count.align_down = Align::center;
    if (line.units == 0) count.style->color = MUTED;
    const std::string refusal = line.units < line.maximum ? add_error(line.key) : "";
    add_step("＋", 1, "ExchangePlus_").set_enabled(line.units < line.maximum && refusal.empty(), refusal);
}

static Int total_count(const Dict& chosen) {
    Int total = 0;
    for (const auto& [key, units] : chosen.dict()) total += units.whole();
    return total;
}

void CustomerExchangeUi::_show_from_top() {
    _front.popup.scroll().set_offset({});
    _show();
}

void CustomerExchangeUi::_add_tabs(Column& header) {
    auto& tabs = header.add<Row>(8.f);
    auto add_tab = [&](const char* whose, const Side& side, bool gives) {
        const bool shown = gives == _gives;
        auto open = [=, this] {
            _gives = gives;
            _show_from_top();
        };
        const std::string caption =
            format_text("%s · %d件%s", whose, total_count(side.chosen), shown ? " ✓" : "");
        const char* name = gives ? "ExchangeGive" : "ExchangeTake";
        _front.customer_ui.button(tabs, caption, name, open, shown).across = Fit::expand();
    };
    add_tab("我方", _own, true);
    add_tab("客人", _his, false);
}

void CustomerExchangeUi::_add_sum(Column& footer, const ExchangeQuote& quote) {
    auto& values = footer.add<Flow>(Size{14, 2});
    for (const std::string& value :
         {format_text("我方价值 %d · 对方价值 %d", quote.give_total, quote.take_total),
          format_text("客人现金 %d", _front.game.trading.customer()["budget"])})
        values.add<Label>(value, Font{15}).style->color = MUTED;
    const std::string cash = quote.pay > 0       ? format_text("你补 %d", quote.pay)
                             : quote.receive > 0 ? format_text("客人付你 %d", quote.receive)
                                                 : "双方不用付现金";
    _front.label(footer, cash, 22, "ExchangeCash").style->color = GOLD;
    const Trading& trading = _front.game.trading;
    const char* gain = trading.relationships.values_assistance(trading.contact_id(), trading.state.day)
                           ? "可增加好感与声望"
                           : "今天不再加好感与声望";
    const std::string note =
        quote.shortfall > 0 ? format_text("还差 %d；接受则让利，%s。", quote.shortfall, gain) : quote.error;
    auto& line = _front.label(footer, note, 15, "ExchangeNote");  // it keeps its room: the buttons don't move
    line.style->color = WARNING;
    line.set_least_size({0, 22});
}

void CustomerExchangeUi::_add_decisions(Column& footer, const ExchangeQuote& quote) {
    const bool can_act = _front.game.can_act();
    auto& row = footer.add<Row>(8.f);
    auto add_decision = [&](const char* caption, bool waive, const std::string& refusal,
                            const char* name) -> Button& {
        auto& button =
            _front.customer_ui.button(row, caption, name, [this, waive] { commit(waive); }, refusal.empty());
        button.across = Fit::expand();
        button.set_enabled(can_act && refusal.empty(), refusal);
        return button;
    };
    Button& confirm = add_decision("确认交换", false, quote.error, "ConfirmExchange");
    if (quote.shortfall > 0)
        add_decision("接受让利", true, _quote(true).error, "AcceptExchangeShortfall");
    else
        confirm.across = Fit::expand(2);
    _front.customer_ui.button(row, "取消", [this] { _front.close_popup(); }).across = Fit::expand();
}
