/*
 * Builds three pages in the telephone's popup: the goods of a group, the quantity of one of them,
 * and the orders under way. The list leads to a confirmation, an accepted order to the records,
 * and these back to the list. Prices, days and refusals come from `phone_orders()`, asked anew
 * when a page is built, so nothing is kept between pages but the group and the kind. Ordering and
 * cancelling run inside `front.perform`, and the records are shown anew only when it returns true.
 */
#include "screens/business/phone_order_pages.h"

#include "base/text.h"
#include "engine/number_field.h"
#include "rules/business/phone_goods.h"
#include "rules/business/phone_orders.h"
#include "rules/facilities/blueprints.h"
#include "rules/guide/item_effects.h"
#include "rules/items/item_catalog.h"
#include "rules/menu/release_features.h"
#include "rules/trade/trading.h"
#include "screens/art/shop_art.h"
#include "screens/business/phone_menu.h"
#include "screens/day/main.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/thing_tile.h"
#include "screens/shop/shop_front.h"

using namespace ShopMenuStyle;

static constexpr Size PICTURE{44, 44};

static Picture picture_of(const PhoneGoods& goods) {
    return ShopArt::item_texture(Dict{{"kind", goods.item_kind}, {"state", goods.item_state()}});
}

// The list

static void add_tabs(ShopFront& front, const std::string& current) {
    // The first of a pair is the caption and also the group handed to `catalog`. It must equal
    // what `PhoneGoods::group()` returns, or the tab opens an empty list.
    static constexpr std::pair<const char*, const char*> TABS[] = {
        {"设备", "OrderEquipment"}, {"补给", "OrderSupplies"}, {"材料", "OrderMaterials"}};
    auto& row = front.popup.fixed_header().add<Row>(10.f);
    for (const auto& [group, name] : TABS)
        add_action(
            row, group, name, [&front, group] { PhoneOrderPages::catalog(front, group); }, group == current);
}

// What can't be ordered yet comes last: on the first days that is most of it.
static std::vector<const PhoneGoods*> list_of(const std::string& group, Int day) {
    // The pointers lead into what `PhoneGoods::all()` hands out, so those goods must outlive the
    // list.
    std::vector<const PhoneGoods*> list;
    for (const PhoneGoods& goods : PhoneGoods::all())
        if (goods.group() == group && ReleaseFeatures::item_visible(goods.kind)) list.push_back(&goods);
    // Stable, so both halves keep the order of `all()`: on day 3, goods for days 1, 5 and 2 are
    // listed as 1, 2, 5.
    std::ranges::stable_partition(list, [&](const PhoneGoods* goods) { return goods->day <= day; });
    return list;
}

// What can be said of it in two lines, and beside them or below them the way to order it.
static Column& add_goods(ShopFront& front, Control& parent, const PhoneGoods& goods) {
    const GameState& state = front.game.state;
    const Value price = front.game.cycle.phone_orders().preview(goods.kind)["unit_price"];
    const Cell size = ItemCatalog::get_definition(goods.item_kind).size;
    Column& tile = card(parent);
    auto& row = tile.add<Row>(10.f);
    ThingTile::cell(row, picture_of(goods), PICTURE).down = Fit::center();
    auto& facts = row.add<Column>(2.f);
    facts.fill_row();
    front.label(facts, goods.name(), 17);
    // A blueprint already known takes the place of the size. A vessel shows no size, as it has
    // half the width of the page.
    std::string terms = format_text("订货 %d现金", price);
    if (Blueprints::is_known(state, goods.item_kind))
        terms += " · 已学会";
    else if (!goods.vessel)
        terms += format_text(" · 占%d×%d格", size.x, size.y);
    front.label(facts, terms, 15).style->color = MUTED;

    const bool unlocked = state.day >= goods.day;
    // Vessels stand two to a row, so their button goes below the facts, into the tile; other goods
    // have it beside them. Goods for day 5 read "第5天可订" on day 3, and the button is dead until
    // then.
    auto& order =
        front.button(goods.vessel ? static_cast<Control&>(tile) : row,
                     unlocked ? "订购" : format_text("第%d天可订", goods.day), "Order_" + goods.kind,
                     [&front, kind = goods.kind] { PhoneOrderPages::confirmation(front, kind); });
    action(order);
    order.set_enabled(unlocked);
    order.down = Fit::center();
    return tile;
}

// With a `kind` the page opens scrolled to those goods, which is how the confirmation brings the
// player back to where he was.
void PhoneOrderPages::catalog(ShopFront& front, const std::string& group, const std::string& kind) {
    const PhoneOrders& orders = front.game.cycle.phone_orders();
    Column& page = PhoneMenu::page(front, "电话订购");
    add_tabs(front, group);
    // One bag is quoted for the due day of the whole list, so this line holds as long as the day
    // doesn't depend on the kind.
    std::string terms = format_text("电话送货，新订单预计第%d天送到。", orders.preview("bag")["due_day"]);
    if (group == "补给") terms += "\n基础补给含配送费，按当日参考价的1.5倍计价。";
    front.label(page, terms, 15).style->color = MUTED;
    front.answer(format_text("订单记录 · 待送%d / 待收%d", std::ssize(orders.pending()),
                             std::ssize(orders.delivered())),
                 "PhoneOrderRecords", [&front] { records(front); });
    // Stays null in the other groups, and the loop below dereferences it for a vessel: goods
    // marked `vessel` must belong to "补给".
    Grid* vessels = nullptr;
    if (group == "补给") {
        front.label(page, "燃料单独最多20份；空水瓶和接收桶不限量，均不占其他物品的4件配送额度。", 15)
            .style->color = MUTED;
        vessels = &page.add<Grid>(2, Size{8, 8}, "EmptyContainerChoices");
    }
    const Control* wanted = nullptr;
    for (const PhoneGoods* goods : list_of(group, front.game.state.day)) {
        const Column& tile = add_goods(front, goods->vessel ? static_cast<Control&>(*vessels) : page, *goods);
        if (goods->kind == kind) wanted = tile.parent_control();
    }
    // Done after the loop, when the tiles that decide the position are in place. Without a `kind`,
    // or with one that isn't in this group, `wanted` is null and nothing is scrolled.
    if (wanted) front.popup.scroll().reveal(*wanted);
}

// One order

namespace {

// The column for one kind of goods. A change of the quantity ends in `refresh`, which takes a new
// quote and brings the sums, the warning and the button into line with it. The front and the goods
// are held by reference and must outlive the column.
class Confirmation : public Column {
public:
    Confirmation(ShopFront& front, const PhoneGoods& goods, Int quantity);
    void refresh();

private:
    void _introduce();
    void _add_notes();
    void _add_answers();
    Int _most() const;
    std::string _obstacle() const;
    void _order();

    ShopFront& _front;
    const PhoneGoods& _goods;
    Dict _quote;  // as it is shown, and as it will be confirmed
    // These point to controls owned by their parents: `_notice` and `_confirm` stand in the
    // popup's footer, the others in this column. They are unset until the constructor has run
    // through its steps.
    NumberField* _quantity;
    Label *_total, *_balance, *_no_room, *_notice;
    TouchActionButton* _confirm;
};

Confirmation::Confirmation(ShopFront& front, const PhoneGoods& goods, Int quantity)
    : Column(10.f), _front(front), _goods(goods) {
    _introduce();
    _quantity = &add<NumberField>(1, quantity, "OrderQuantity");
    _quantity->set_unit(goods.kind == "fuel" ? "份" : "件");
    _quantity->set_value(quantity);
    // Connected after the first value is set: a signal from `set_value` would otherwise run
    // `refresh` while `_total` and the rest are still unset.
    on(_quantity->changed, [this](Int) { refresh(); });
    _total = &front.label(*this, "", 20, "OrderTotal");
    _total->style->color = GOLD;
    _balance = &front.label(*this, "");
    _add_notes();
    _add_answers();
    // Has to come last, since it writes to the labels and the button made above. It also gives the
    // field its real upper limit, which needs a quote.
    refresh();
}

void Confirmation::_introduce() {
    auto& row = card(*this).add<Row>(12.f);
    ThingTile::cell(row, picture_of(_goods), {64, 64});
    auto& facts = row.add<Column>(4.f);
    facts.fill_row();
    const Value price = _front.game.cycle.phone_orders().preview(_goods.kind)["unit_price"];
    _front.label(facts, _goods.name(), 20);
    _front.label(facts, format_text("每件 %d现金", price), 17).style->color = GOLD;
    _front.label(facts, "电话送货价 · 含配送费", 15).style->color = MUTED;
    const Dict one{{"kind", _goods.item_kind}, {"quantity", 1}, {"state", _goods.item_state()}};
    // Equipment brings its own words; for other goods they are worked out from a single piece in
    // the state in which it is delivered. Empty words get no label.
    const std::string use = _goods.equipment ? _goods.use : ItemEffects::summary(one, &_front.game.state);
    if (!use.empty()) _front.label(*this, use, 16, "OrderUse");
}

void Confirmation::_add_notes() {
    // A quote of its own for one piece, because `_quote` is still empty here: the first `refresh`
    // comes after the notes.
    const Dict quote = _front.game.cycle.phone_orders().preview(_goods.kind);
    auto note = [&](const std::string& text) { _front.label(*this, text, 15).style->color = MUTED; };
    _front.label(*this, format_text("预计第%d天送到柜台，再拖回库存。", quote["due_day"]));
    if (quote["delivery_delay"].whole() > 0) note("商路封锁，新订单延迟一天。");
    if (_goods.vessel) note("数量可直接输入，按现有现金选购；水瓶、接收桶不占4件配送额度。");
    if (_goods.kind == "fuel")
        note(format_text("燃料待送和未收合计最多%d份，不占其他物品的4件配送额度。",
                         PhoneOrders::FUEL_CAPACITY));
    // One of these at most. The bag and the aquarium are asked by kind first, so the note on
    // blueprints doesn't reach them even if they count as equipment.
    if (_goods.kind == "bag")
        note("收货后放在店内地面，即可带去探索。");
    else if (_goods.kind == "aquarium")
        note("家中放置，占3×2格；点击鱼缸放入或取回钓获的鱼，最多5条。钓鱼佬开局自带，其他鱼缸可电话订购。");
    else if (_goods.equipment)
        note("订货不附送图纸；打造仍需图纸与材料。");
    const Cell size = ItemCatalog::get_definition(_goods.item_kind).size;
    // Made in any case, with the size of one piece; `refresh` shows or hides it for the chosen
    // quantity.
    _no_room =
        &_front.label(*this, format_text("当前地面放不下，到货前请整理出%d×%d的连续空地。", size.x, size.y));
    _no_room->style->color = WARNING;
}

void Confirmation::_add_answers() {
    Column& footer = _front.popup.fixed_footer();
    _notice = &_front.label(footer, "", 16, "OrderNotice");
    _notice->style->color = WARNING;
    auto& row = footer.add<Row>(10.f);
    // Goes back with the group and the kind, so that the list opens at these goods again.
    auto& back = _front.button(row, "先不订", "KeepMoney",
                               [this] { PhoneOrderPages::catalog(_front, _goods.group(), _goods.kind); });
    _confirm = &_front.button(row, "确认付款订购", "ConfirmOrder", [this] { _order(); });
    action(back);
    action(*_confirm, true);
    back.across = _confirm->across = Fit::expand();
}

// Of vessels as many as he can pay.
Int Confirmation::_most() const {
    // The limit for one order; what is already under way doesn't lower it here. For vessels, 95
    // cash at 10 apiece gives 9, but not less than the number in the field, so a typed 12 stays
    // and the notice explains the shortage. The unit price of a vessel must not be zero.
    if (_goods.kind == "fuel") return PhoneOrders::FUEL_CAPACITY;
    if (!_goods.vessel) return PhoneOrders::CAPACITY;
    return std::max(_quantity->value(), _front.game.state.cash / _quote["unit_price"].whole());
}

// What keeps him from ordering, or "" if nothing does. Unfinished trade at the counter comes
// before the quote's own error, and lack of cash gets friendlier words.
std::string Confirmation::_obstacle() const {
    const std::string& error = _quote["error"];
    if (!_front.game.trading.basket.empty()) return "柜台这笔还没处理完，成交或取消后再订货。";
    return error == PhoneOrders::OVER_CASH ? "现金不足，可先经营店铺攒钱。" : error;
}

void Confirmation::refresh() {
    // First of all, because `_most` and `_obstacle` read `_quote`. With 100 cash and a total of
    // 120, `left` is −20 and the label says that 20 are wanting.
    _quote = _front.game.cycle.phone_orders().preview(_goods.kind, _quantity->value());
    _quantity->set_range(1, _most());
    const Int total = _quote["total"].whole(), left = difference(_quote["cash"].whole(), total);
    _total->set_text(format_text("合计 %d 现金", total));
    _balance->set_text(left < 0 ? format_text("还差 %d现金", -left) : format_text("付款后余额 %d", left));
    // Want of room is a warning: `_obstacle` doesn't ask about it, since the floor can be cleared
    // before the delivery.
    _no_room->set_visible(!_front.game.cycle.phone_orders().has_room(_goods.kind, _quantity->value()));
    const std::string obstacle = _obstacle();
    _notice->set_text(obstacle);
    _notice->set_visible(!obstacle.empty());
    _confirm->set_enabled(obstacle.empty(), obstacle);
}

void Confirmation::_order() {
    // The front and the day are taken out beforehand, because `records` puts another page in the
    // place of this one and the members may be gone by the toast.
    ShopFront& front = _front;
    Main& game = front.game;
    const Int day = _quote["due_day"].whole();
    // The quote on screen is what is ordered. If that fails, the page stays and `refresh` shows
    // the terms as they are now.
    if (!front.perform([&] { return game.cycle.phone_orders().order(game.save_store, _quote); }))
        return refresh();
    PhoneOrderPages::records(front);
    front.toast(format_text("订好了，第%d天送到柜台。", day));
}

}  // namespace

void PhoneOrderPages::confirmation(ShopFront& front, const std::string& kind, Int quantity) {
    const PhoneGoods& goods = PhoneGoods::find(kind);
    // An unknown kind leaves the page that is open as it is.
    if (!goods.exists()) return;
    auto back = [&front, &goods] { catalog(front, goods.group(), goods.kind); };
    auto& page = PhoneMenu::page(front, "确认订货", {"订购", back}).add<Confirmation>(front, goods, quantity);
    // `PhoneMenu::page` has set a refresh for the frame, which is copied before it is replaced and
    // called first; without that call the frame would no longer be brought up to date.
    front.popup.refresh = [&page, frame = front.popup.refresh] {
        frame();
        page.refresh();
    };
}

// What is on its way

static void cancel(ShopFront& front, const std::vector<Int>& parcels) {
    Main& game = front.game;
    if (front.perform([&] { return game.cycle.phone_orders().cancel(game.save_store, parcels); }))
        PhoneOrderPages::records(front);
}

static void add_ways_back(ShopFront& front, Column& tile, const PhoneOrders::Pile& pile) {
    const std::string& kind = pile.first["kind"];
    // The parcels of a pile are taken to have cost the same: three at 40 offer 40 back for one and
    // 120 for the lot.
    const Int paid = pile.first["paid"].whole();
    auto& ways = tile.add<Row>(8.f);
    // The parcels move into the button's own function, since the pile belongs to the loop in
    // `records` and is gone when the button is pressed.
    const auto add = [&](const std::string& caption, const std::string& name, std::vector<Int> parcels) {
        auto& button = front.button(ways, caption, name + kind,
                                    [&front, parcels = std::move(parcels)] { cancel(front, parcels); });
        action(button);
        button.across = Fit::expand();
    };
    // For a single parcel "one" and "all" would be the same, so there is one button.
    if (pile.size() == 1) return add("取消并原额退款", "Cancel_", pile.parcels);
    add(format_text("取消1件 · 退%d", paid), "CancelOne_", {pile.parcels.back()});
    add(format_text("全部取消 · 退%d", paid * pile.size()), "Cancel_", pile.parcels);
}

static std::string name_of(const PhoneOrders::Pile& pile) {
    return PhoneOrders::name(pile.first) + (pile.size() > 1 ? format_text(" ×%d", pile.size()) : "");
}

void PhoneOrderPages::records(ShopFront& front) {
    const PhoneOrders& orders = front.game.cycle.phone_orders();
    Column& page = PhoneMenu::page(front, "订单记录");
    front.label(page, "燃料单独最多20份；空水瓶和接收桶不限量；其他物品待送和待收合计最多4件。", 15)
        .style->color = MUTED;
    for (const PhoneOrders::Pile& pile : PhoneOrders::piles(orders.pending())) {
        Column& tile = card(page);
        const Int paid = pile.first["paid"].whole() * pile.size();
        front.label(tile, name_of(pile) + format_text(" · 已付%d · 第%d天送到", paid, pile.first["due_day"]));
        add_ways_back(front, tile, pile);
    }
    // What has arrived gets no buttons: it can't be cancelled here and waits at the counter.
    for (const PhoneOrders::Pile& pile : PhoneOrders::piles(orders.delivered()))
        front.label(card(page), name_of(pile) + " · 已到柜台，拖回库存收货");
    if (orders.record()["orders"].empty()) front.label(page, "目前没有待收订单。");
    front.answer("继续订购", "OrderMore", [&front] { catalog(front); });
}
