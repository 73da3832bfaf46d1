/*
 * Takes orders by telephone, brings them to the counter and hands them over into the shop. Each
 * ordered piece is a parcel of its own in the shop's record: "pending" when ordered, "delivered"
 * once `morning` finds its day has come, and gone from the list after pickup or cancelling. What
 * the player does goes through `_act`, which runs the matching `_apply` step on a copy of the day
 * cycle. Changes to the record raise its `revision`, which is part of every quote, so a quote made
 * before such a change is refused.
 */
#include "rules/business/phone_orders.h"

#include "base/chance.h"
#include "base/text.h"
#include "rules/business/phone_goods.h"
#include "rules/business/world_events.h"
#include "rules/day/day_cycle.h"
#include "rules/items/food_quality.h"
#include "rules/items/item_catalog.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/livestock/seed_traits.h"
#include "rules/menu/release_features.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trade/trading.h"

static constexpr KeyView RECORD = "phone_orders";

// The record. It begins with the first order; whoever only looks creates nothing.

const Value& PhoneOrders::record() const { return _cycle.state.inventories["shop"][RECORD]; }

std::vector<Value> PhoneOrders::_with(const char* status) const {
    std::vector<Value> found;
    for (const Value& order : record()["orders"].list())
        if (order["status"] == status) found.push_back(order);
    return found;
}

// The reference leads into the record, so it must not be used any more once `_remove` has replaced
// the list. An id that is gone gives the empty value.
const Value& PhoneOrders::_find(Int id) const {
    static const Value NONE;
    for (const Value& order : record()["orders"].list())
        if (order["id"] == id) return order;
    return NONE;
}

void PhoneOrders::_remove(Int id) {
    List left;
    for (const Value& order : record()["orders"].list())
        if (order["id"] != id) left.push(order);
    Edit kept = _cycle.state.inventories.edit("shop")[RECORD];
    kept["orders"] = left;
    // Raised so that open quotes notice the change: there may be more room for a new order now.
    kept["revision"] += 1;
}

std::string PhoneOrders::name(const Value& order) {
    // An order without a version is read as version 1, the same as in `pickup_preview`.
    return PhoneGoods::find(order["kind"]).name(order.get("price_version", 1));
}

// Parcels that agree in these four fields form one pile, shown by its first order. Three alike and
// one that was cheaper make two piles.
std::vector<PhoneOrders::Pile> PhoneOrders::piles(const std::vector<Value>& orders) {
    std::vector<Pile> piles;
    for (const Value& order : orders) {
        auto alike = std::ranges::find_if(piles, [&](const Pile& pile) {
            return std::ranges::all_of(std::array<KeyView, 4>{"kind", "price_version", "paid", "due_day"},
                                       [&](const KeyView& key) { return pile.first[key] == order[key]; });
        });
        // `insert` may move the vector, so the iterator is taken from its result.
        if (alike == piles.end()) alike = piles.insert(alike, {order, {}});
        alike->parcels.push_back(order["id"].whole());
    }
    return piles;
}

// Counts parcels, not what is in them: a pack of cartridges is one. Those at the counter count
// like those on their way, and vessels count in neither group.
Int PhoneOrders::units_waiting(const Value& orders, bool fuel) {
    return std::ranges::count_if(orders.list(), [&](const Value& order) {
        const std::string& kind = order["kind"];
        return fuel ? kind == "fuel" : kind != "fuel" && !PhoneGoods::find(kind).vessel;
    });
}

// Ordering

Dict PhoneOrders::preview(const std::string& kind, Int quantity) const {
    const GameState& state = _cycle.state;
    const PhoneGoods& goods = PhoneGoods::find(kind);
    const double factor = goods.event_factor(state), discount = goods.discount(state);
    // A kind that can't be ordered gets price 0 here, and `_refusal` turns it down before dividing
    // by that.
    const Int price = goods.exists() ? PhoneGoods::charge(goods.price(state.day), factor, discount) : 0;
    // Ordered on day 10, a parcel is due on day 11, and with a delay of 2 on day 13.
    const Int delay = WorldEvents::delivery_delay(state);
    Dict quote{{"kind", kind},
               {"quantity", quantity},
               {"discount", discount},
               {"unit_price", price},
               {"total", product(price, quantity)},
               {"event_factor", factor},
               {"delivery_delay", delay},
               {"due_day", state.day + 1 + delay},
               {"cash", state.cash},
               {"day", state.day},
               {"revision", record().get("revision", 0)},
               {"next_id", record().get("next_id", 1)}};
    // Last, because `_refusal` reads quantity and price out of the finished quote.
    quote.set("error", _refusal(quote));
    return quote;
}

std::string PhoneOrders::_refusal(const Value& quote) const {
    const PhoneGoods& goods = PhoneGoods::find(quote["kind"]);
    if (!ReleaseFeatures::item_visible(quote["kind"])) return "这项物品已停止订购。";
    if (!goods.exists()) return "先看看想订什么吧。";
    const Int quantity = quote["quantity"].whole();
    const bool fuel = goods.kind == "fuel", limited = !fuel && !goods.vessel;
    if (quantity < 1) return "订购数量至少为1件。";
    if (fuel && quantity > FUEL_CAPACITY) return format_text("燃料每次可订购1到%d份。", FUEL_CAPACITY);
    if (limited && quantity > CAPACITY) return "每次可订购1到4件。";
    if (_cycle.state.day < goods.day) return format_text("第%d天起可订购。", goods.day);
    // Includes what was delivered but not fetched, so uncollected parcels take up room for new
    // orders.
    const Value& orders = record()["orders"];
    if (fuel && units_waiting(orders, true) + quantity > FUEL_CAPACITY)
        return format_text("燃料待送和未收合计最多%d份，收好一些再订吧。", FUEL_CAPACITY);
    if (limited && units_waiting(orders, false) + quantity > CAPACITY)
        return "其他物品待送和未收合计最多4件，收好一些再订吧。";
    // Dividing the cash avoids the product of price and quantity, which could overflow. With 100
    // in cash and a price of 30 three can be had. Debts count as no cash.
    if (quantity > std::max<Int>(0, _cycle.state.cash) / quote["unit_price"].whole()) return OVER_CASH;
    return _cycle.is_away() ? "请回到店里订货。" : "";
}

// A step has to work through the PhoneOrders it is handed and not through this object, since `act`
// gives it a copy. An unsettled basket blocks them all.
std::string PhoneOrders::_act(SaveStore& store, const Step& step) {
    const std::string away = _cycle.away_refusal("order", "回到店里，再慢慢订货和收货吧。");
    if (!away.empty()) return away;
    if (!_cycle.trading.basket.empty()) return Trading::UNSETTLED;
    return _cycle.act(
        store, [&](DayCycle& copy) { return step(copy.phone_orders()); }, DayCycle::Levels::silent);
}

std::string PhoneOrders::order(SaveStore& store, const Value& expected) {
    return _act(store, [&](PhoneOrders& copy) { return copy._apply_order(expected); });
}

std::string PhoneOrders::_apply_order(const Value& expected) {
    // `expected` comes from outside, and `preview` needs a text and a whole number.
    if (!expected["kind"].is_text() || !expected["quantity"].is_whole()) return "请先查看订货报价。";
    const Dict quote = preview(expected["kind"], expected["quantity"].whole());
    // Compares everything at once: price, cash, day, delay, revision and next id. Whatever has
    // changed since the player looked, he has to confirm again.
    if (quote != expected) return "订货报价已变化，请重新确认。";
    if (quote["error"] != "") return quote["error"];

    // Holds the price of one piece, so that each parcel can be cancelled by itself, and the
    // factors behind that price, so that it can be worked out again later.
    Dict parcel{{"id", 0},
                {"kind", quote["kind"]},
                {"price_version", PhoneGoods::PRICE_VERSION},
                {"paid", quote["unit_price"]},
                {"discount", quote["discount"]},
                {"event_factor", quote["event_factor"]},
                {"delivery_delay", quote["delivery_delay"]},
                {"ordered_day", quote["day"]},
                {"due_day", quote["due_day"]},
                {"status", "pending"}};
    List orders = record()["orders"];
    Int id = quote["next_id"].whole();
    // One parcel for each piece: from id 5 on, a quantity of 3 gives 5, 6 and 7, and 8 is kept as
    // the next id.
    for (Int left = quote["quantity"].whole(); left > 0; --left, id = sum(id, 1)) {
        parcel.set("id", id);
        orders.push(parcel);
    }
    _cycle.state.cash -= quote["total"].whole();
    // Replaces the whole record. With the first order this is what creates it, from the defaults 0
    // and 1 in the quote.
    _cycle.state.inventories.edit("shop")[RECORD] =
        Dict{{"next_id", id}, {"revision", sum(quote["revision"].whole(), 1)}, {"orders", orders}};
    return "";
}

std::string PhoneOrders::cancel(SaveStore& store, const std::vector<Int>& parcels) {
    return _act(store, [&](PhoneOrders& copy) {
        std::string refusal;
        for (Int id : parcels)
            if (refusal.empty()) refusal = copy._apply_cancel(id);
        return refusal;
    });
}

std::string PhoneOrders::_apply_cancel(Int id) {
    const Value order = _find(id);
    if (order.is_nothing()) return "这笔订单已处理。";
    if (order["status"] != "pending") return "东西已经送到柜台了，把它拖回库存吧。";
    // Gives back what was paid for this parcel, not what it would cost today.
    _cycle.state.cash += order["paid"].whole();
    _remove(id);
    return "";
}

// Tries it out on a copy of the floor plan, one stack a round: 2 parcels of 30 with a limit of 50
// need two free spots. Room on stacks that are already there isn't counted, nor is turning the
// thing, so a no here doesn't mean that nothing would fit.
bool PhoneOrders::has_room(const std::string& kind, Int quantity) const {
    const GameState& state = _cycle.state;
    const PhoneGoods& goods = PhoneGoods::find(kind);
    const Cell size = ItemCatalog::get_definition(goods.item_kind).size;
    const Int limit = state.stack_limit(goods.item_kind);
    Occupancy floor = state.occupancy("shop");
    for (Int left = product(quantity, goods.pack); left > 0; left -= limit) {
        const Cell cell = state.first_space(goods.item_kind, "shop", false, 0, goods.item_state(), &floor);
        if (cell == GameState::NO_CELL) return false;
        // Marked with a uid that no item has yet, so that the next round finds the spot taken.
        floor.mark(state.next_uid, cell, size);
    }
    return true;
}

// Arriving

Int PhoneOrders::morning() {
    Int arrived = 0;
    List orders = record()["orders"];
    for (Int at = 0; at < orders.size(); ++at) {
        const Edit order = orders.edit(at);
        // Also takes parcels whose day has already passed, so none is left behind if a morning was
        // skipped.
        if (order["status"] != "pending" || order["due_day"].whole() > _cycle.state.day) continue;
        order["status"] = "delivered";
        ++arrived;
    }
    // Without an arrival nothing is written: no record is created by looking, and the revision
    // stays.
    if (arrived == 0) return 0;
    Edit kept = _cycle.state.inventories.edit("shop")[RECORD];
    kept["orders"] = orders;
    kept["revision"] += 1;
    return arrived;
}

PhoneOrders::PickupPlan PhoneOrders::pickup_preview(Int id, Cell cell, bool rotated,
                                                    const std::string& inventory) const {
    const Value& order = _find(id);
    // This also catches an id that is gone, as the empty value has no such status.
    if (order["status"] != "delivered") return {.error = "这件物品已收走或尚未到货。"};
    const GameState& state = _cycle.state;
    const PhoneGoods& goods = PhoneGoods::find(order["kind"]);
    // Made from the parcel's own data, so that a preview and the pickup after it see the same
    // seed. A fresh draw would show one and deliver another.
    const Int seed = text_hash(format_text("phone_seed:%d:%d:%s", id, order["ordered_day"], order["kind"]));
    PickupPlan plan{.kind = goods.item_kind,
                    .quantity = goods.units(order.get("price_version", 1)),
                    .state = SeedTraits::new_seed_state(goods.item_kind, goods.item_state(), seed)};
    if (inventory != "shop") {
        plan.error = "这件物品要先放进店内库存，找块空地接住它吧。";
        return plan;
    }
    const Occupancy floor = state.occupancy(inventory);
    // On an occupied cell this is an error at first. It stands unless the stack lying there can
    // take the parcel, in which case it is cleared below.
    plan.error = state.placement_error(plan.kind, inventory, cell, rotated, 0, plan.state, &floor);
    const Value& stack = state.item(floor.owner(cell));
    const Dict parcel{{"kind", plan.kind}, {"state", plan.state}};
    // Things with an inside don't stack, whatever the limit says.
    const Int limit = ItemCatalog::get_definition(plan.kind).has_inside() ? 1 : state.stack_limit(plan.kind);
    if (limit <= 1 || stack.is_nothing() || ShopQuickActions::is_protected(stack) ||
        stack["state"].has("factory_hold") || !FoodQuality::same_stack(stack, parcel))
        return plan;
    // A parcel isn't split: 30 units on a stack of 40 with a limit of 50 are refused as a whole.
    if (sum(stack["quantity"].whole(), plan.quantity) > limit) {
        plan.error = "这叠放不下整份到货，请换一叠空间足够的同类物品或空格；货物仍留在柜台。";
    } else {
        plan.error.clear();
        plan.merge = stack["uid"].whole();
    }
    return plan;
}

std::string PhoneOrders::pickup(SaveStore& store, Int id, Cell cell, bool rotated,
                                const std::string& inventory) {
    return _act(store, [&](PhoneOrders& copy) { return copy._apply_pickup(id, cell, rotated, inventory); });
}

// What a device brings along, so that it can be tried at once.
static void add_starters(GameState& state, Int device) {
    const std::string& kind = state.item(device)["kind"];
    const std::string inside = state.inner_id(device);
    if (kind == "purifier") {
        state.add_item("water_bucket", inside, {0, 0});
        state.add_item("filter", inside, {1, 0});
    }
    if (kind != "stove") return;
    constexpr Int FUEL = 3;
    // As one stack of three, or as three single pieces side by side where the game doesn't stack
    // items.
    if (!state.individual_items) state.add_item("fuel", inside, {0, 0}, FUEL);
    for (Int at = 0; state.individual_items && at < FUEL; ++at) state.add_item("fuel", inside, {at, 0});
}

std::string PhoneOrders::_apply_pickup(Int id, Cell cell, bool rotated, const std::string& inventory) {
    // Planned anew on the state it will change; the preview on the screen may be out of date.
    const PickupPlan plan = pickup_preview(id, cell, rotated, inventory);
    if (!plan.error.empty()) return plan.error;
    GameState& state = _cycle.state;
    if (plan.merge != 0) {
        // The units join the stack with the state of their own plan, and no new item comes into
        // being.
        const Edit stack = state.edit_item(plan.merge);
        StackTradeCredit::add(stack, plan.quantity, plan.state);
        stack["state"].erase("unload_keep");
    } else {
        const Int uid = state.add_item(plan.kind, inventory, cell, plan.quantity, plan.state, rotated);
        if (uid == 0) return "设备放置失败，请重新整理。";
        add_starters(state, uid);
    }
    // After the goods are in place, so that a failure above leaves the parcel at the counter.
    _remove(id);
    return "";
}

std::string PhoneOrders::store_away(SaveStore& store, const std::vector<Int>& parcels) {
    return _act(store, [&](PhoneOrders& copy) { return copy._apply_store(parcels); });
}

// Puts away what fits and passes over the rest. Whether the list got shorter decides the result,
// so one parcel out of several is a success.
std::string PhoneOrders::_apply_store(const std::vector<Int>& parcels) {
    const Int before = record()["orders"].size();
    for (Int id : parcels) {
        // Looked for again for each parcel, since the one before may have taken the spot or filled
        // the stack.
        const auto [cell, rotated] = _room_for(id);
        if (cell != GameState::NO_CELL) _apply_pickup(id, cell, rotated, "shop");
    }
    return record()["orders"].size() < before ? "" : "放不下的话，先整理一下。";
}

GameState::Spot PhoneOrders::_room_for(Int id) const {
    const GameState& state = _cycle.state;
    // Asked without a cell, just to learn kind and state. The error that comes with it is of no
    // interest here.
    const PickupPlan plan = pickup_preview(id, GameState::NO_CELL);
    for (const Value& stack : state.contents("shop"))
        if (stack["kind"] == plan.kind && pickup_preview(id, cell_of(stack)).merge != 0)
            return {cell_of(stack), false};
    return state.first_spot(plan.kind, "shop", false, 0, plan.state);
}
