#include "screens/trade/counter_sale_tray.h"

#include "base/text.h"
#include "engine/scene.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/bought_goods.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/trading.h"
#include "screens/art/palette.h"
#include "screens/business/merchant_invoice.h"
#include "screens/business/weekly_merchant.h"
#include "screens/day/main.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_goods_piece.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_speech.h"
#include "screens/trade/customer_trade_ui.h"
#include "screens/trade/sale_groups.h"

static const Rect PLACE{105, 253, 294, 58};
static constexpr Size PIECE{48, 52};
static constexpr float APART = 43;  // the middles of two piles, at least

// Where piles come to lie by themselves, not quite in line.
static Point anchor(std::size_t index) {
    static constexpr std::array DOWN{2, -2, 1, -1, 3, 0};
    return {25 + 48 * static_cast<float>(index), 29 + static_cast<float>(DOWN[index])};
}

static Point within_tray(Point at) {
    return {std::clamp(at.x, 25.f, PLACE.size.x - 25), std::clamp(at.y, 27.f, PLACE.size.y - 27)};
}

CounterSaleTray::CounterSaleTray(ShopFront& front) : Control("CounterSaleTray"), _front(front) {
    place(PLACE);
    for (std::size_t index = 0; index < _pieces.size(); ++index) {
        auto& piece = add<CounterGoodsPiece>(format_text("CounterSaleSlot_%d", index));
        piece.place({anchor(index) - PIECE / 2, PIECE});
        piece.check_drop = [this](const Value& payload) { return can_drop({}, payload); };
        piece.accept_drop = [this](const Value& payload) {
            drop(from_window(Scene::get().pointer_place()), payload);
        };
        on(piece.pressed, [this, &piece] { _give_back(piece); });
        _pieces[index] = &piece;
    }
}

std::string CounterSaleTray::identity() const {
    if (_front.merchant.counter_active())
        return format_text("%d:collector:%d", _front.game.state.day, _front.merchant.sale_session());
    return format_text("%d:%s", _front.game.state.day, _front.game.trading.customer_id());
}

// Laying out and taking back

void CounterSaleTray::stage(Int uid, Point at) {
    const Main& game = _front.game;
    Trading& trading = _front.game.trading;
    const Dict thing{{"type", "shop_item"}, {"uid", uid}, {"source", game.state.item(uid)["inventory"]}};
    if (!_front.counter.answers_drop(thing)) return;
    if (std::string refusal = StorageRules::sale_source_error(game.state, uid); !refusal.empty())
        return _front.toast(refusal);
    if (_front.merchant.counter_active()) return _stage_for_merchant(uid, at);
    const Value& customer = trading.customer();
    if (_front.counter.has_own_business(customer)) return _front.counter.sell_item(uid);
    if (trading.mode != "sell") {
        if (!trading.basket.empty()) return _front.toast("先完成或取消当前收购，再放待售商品。");
        trading.set_mode("sell");
    }
    const bool is_first = trading.basket.empty();
    refresh();
    if (!_pile_of(uid) && _piles.size() == _pieces.size())
        return _front.toast("柜台已满。先成交，或点击物品取回一件。");
    if (std::string refusal = trading.add_to_basket(uid, 1, true); !refusal.empty())
        return _front.toast(refusal);
    if (!_pile_of(uid)) _lay(uid, at);
    refresh();
    if (is_first) _front.toast("已摆上桌。点击取回，拖动调整位置，点「议价」谈价格。");
}

// His list may be longer than the counter. Then the rest is found on his invoice.
void CounterSaleTray::_stage_for_merchant(Int uid, Point at) {
    if (!_front.merchant.stage(uid)) return;
    if (!_pile_of(uid) && _piles.size() < _pieces.size()) _lay(uid, at);
    refresh();
}

void CounterSaleTray::_give_back(const CounterGoodsPiece& piece) {
    const auto pile = std::ranges::find(_piles, &piece, &Pile::piece);
    if (!_front.can_act() || pile == _piles.end()) return;
    if (_front.merchant.counter_active())
        _front.merchant.change_quantity(pile->key.whole(), WeeklyMerchant::Change::minus);
    else
        _front.game.trading.remove_one(pile->key);
}

void CounterSaleTray::negotiate() {
    if (!_front.can_act()) return;
    if (_front.merchant.counter_active()) return MerchantInvoice::show_batch(_front);
    Trading& trading = _front.game.trading;
    if (!trading.basket.empty())  // what is to be bought is paid for on the invoice
        return trading.mode == "buy" ? _front.counter.open_transaction() : _front.customer_ui.negotiate();
    if (!CustomerTradeRoles::buys(trading.customer())) return _front.customer_ui.offers();
    trading.set_mode("sell");
    _front.counter.open_transaction();
}

// Piles and their places

std::vector<CounterSaleTray::Line> CounterSaleTray::_lines() const {
    const Trading& trading = _front.game.trading;
    std::vector<Line> lines;
    if (_front.merchant.counter_active()) {
        for (const auto& line : _front.merchant.grouped_lines())
            if (trading.state.has_item(line.key))
                lines.push_back({line.key, trading.state.item(line.key), line.quantity});
        return lines;
    }
    for (const auto& line : SaleGroups::sell_lines(trading))
        lines.push_back({line.key, trading.state.item(line.key), line.quantity});
    if (trading.mode != "buy") return lines;
    for (const auto& [id, units] : trading.basket.dict())
        if (const Value& offer = trading.offer(std::string(id.text())); !offer.is_nothing())
            lines.push_back({offer["id"], BoughtGoods::as_item(trading.customer(), offer), units.whole()});
    return lines;
}

bool CounterSaleTray::_are_alike(const Value& key, const Value& other) const {
    return key == other || SaleGroups::same_sale_group(_front.game.state, key.whole(), other.whole());
}

CounterSaleTray::Pile* CounterSaleTray::_pile_of(const Value& key) {
    auto pile = std::ranges::find_if(_piles, [&](const Pile& other) { return _are_alike(other.key, key); });
    return pile == _piles.end() ? nullptr : &*pile;
}

void CounterSaleTray::_lay(const Value& key, Point at) {
    auto taken = [this](const CounterGoodsPiece* piece) {
        return std::ranges::find(_piles, piece, &Pile::piece) != _piles.end();
    };
    CounterGoodsPiece* piece = *std::ranges::find_if_not(_pieces, taken);
    const Point wanted = at == NO_POINT ? anchor(0) : within_tray(at);
    const Point place = _free_place(wanted);
    _piles.push_back({key, place, piece});
    const auto is_near = [place](const Pile& pile) { return std::abs(pile.middle.x - place.x) < APART; };
    if (std::ranges::count_if(_piles, is_near) > 1) _line_up();
}

// Piles that were moved about may leave gaps, and none wide enough for the last one.
void CounterSaleTray::_line_up() {
    std::vector<Pile*> row;
    for (Pile& pile : _piles) row.push_back(&pile);
    std::ranges::stable_sort(row, {}, [](const Pile* pile) { return pile->middle.x; });
    for (std::size_t index = 0; index < row.size(); ++index) row[index]->middle = anchor(index);
}

// As wanted, unless something lies there.
Point CounterSaleTray::_free_place(Point wanted) const {
    auto is_free = [this](Point at) {
        return std::ranges::all_of(
            _piles, [at](const Pile& pile) { return std::abs(pile.middle.x - at.x) >= APART; });
    };
    if (is_free(wanted)) return wanted;
    for (std::size_t index = 0; index < _pieces.size(); ++index)
        if (is_free(anchor(index))) return anchor(index);
    return wanted;
}

// Onto another pile: they change places.
void CounterSaleTray::_move(Pile& pile, Point at) {
    const Point wanted = within_tray(at);
    auto met = std::ranges::find_if(_piles, [&](const Pile& other) {
        return &other != &pile && std::abs(other.middle.x - wanted.x) < APART;
    });
    if (met == _piles.end()) {
        pile.middle = wanted;
    } else {
        std::swap(pile.middle, met->middle);
    }
    refresh();
}

void CounterSaleTray::refresh() {
    const Trading& trading = _front.game.trading;
    const Value& customer = trading.customer();
    set_visible(_front.game.cycle.phase == "open" && !_front.scene_busy() &&
                (_front.merchant.counter_active() ||
                 (!customer.empty() && !_front.counter.has_own_business(customer))));
    if (std::string now = identity(); _laid_for != now) {
        _laid_for = now;
        _piles.clear();
    }
    std::vector<Line> lines = _lines();
    if (lines.size() > _pieces.size()) lines.resize(_pieces.size());
    std::erase_if(_piles, [&](const Pile& pile) {
        return std::ranges::none_of(lines, [&](const Line& line) { return _are_alike(pile.key, line.key); });
    });
    for (const Line& line : lines) {
        if (!_pile_of(line.key)) _lay(line.key, NO_POINT);
        Pile& pile = *_pile_of(line.key);
        pile.key = line.key;
        _show(pile, line);
    }
    for (CounterGoodsPiece* piece : _pieces)
        if (std::ranges::find(_piles, piece, &Pile::piece) == _piles.end()) piece->clear();
    redraw();
}

void CounterSaleTray::_show(Pile& pile, const Line& line) {
    pile.piece->move(pile.middle - PIECE / 2);
    pile.piece->present(line.item, line.units);
    pile.piece->payload = _front.counter.laid_out().empty() ? _front.counter.basket_payload(line.item)
                                                            : Dict{{"type", "counter_sale"},
                                                                   {"uid", line.key},
                                                                   {"customer", _laid_for},
                                                                   {"kind", line.item["kind"]}};
}

// What is carried

bool CounterSaleTray::covers(Point at) const { return Scene::get().dragging() && Control::covers(at); }

bool CounterSaleTray::_is_own(const Value& payload) const {
    return payload["type"] == "counter_sale" && visible() && _front.can_act() &&
           _front.counter.laid_out().has(payload["uid"]) && payload["customer"] == identity();
}

bool CounterSaleTray::can_drop(Point, const Value& payload) {
    return _is_own(payload) || _front.counter.answers_drop(payload);
}

void CounterSaleTray::drop(Point at, const Value& payload) {
    const Int uid = payload["uid"].whole();
    if (payload["type"] != "counter_sale") return later([this, uid, at] { stage(uid, at); });
    if (Pile* pile = _pile_of(uid)) _move(*pile, at);
}

void CounterSaleTray::draw(Canvas& canvas) {
    const float width = size().x;
    const Value& carried = Scene::get().drag_payload();
    if (!_is_own(carried) && !_front.counter.can_drop_on_counter(carried)) return;
    canvas.rectangle({0, 20, width, 34}, Palette::FIRE[3].faded(0.12f));
    canvas.line({0, 54}, {width, 54}, Palette::FIRE[3].faded(0.6f), 1);
}
