/*
 * Turns an order into a quote and carries out a purchase only when the same quote comes out a
 * second time. A preview judges the order, adds the way there and back, adds up the bill and then
 * tries the goods out on a copy of what he carries; the first reason against it ends up in the
 * quote's error. Buying runs that preview again on the world as it is now, and only then spends
 * and places anything. The trial and the real purchase place goods through the same put_away, so
 * both judge room alike. Rearranging carried things follows the same pattern of preview,
 * comparison and action.
 */
#include "rules/trips/merchant_purchase.h"

#include <algorithm>
#include <optional>

#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/survival.h"
#include "rules/items/put_units.h"
#include "rules/items/storage_rules.h"
#include "rules/trips/carried.h"
#include "rules/trips/field_context.h"
#include "rules/trips/fuel.h"
#include "rules/trips/merchant_friendship.h"
#include "rules/trips/merchant_plan.h"
#include "rules/trips/merchant_stock.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/merchants.h"
#include "rules/trips/vehicles.h"
#include "rules/trips/way.h"

namespace MapMerchants {

// Adds up packs, not units, and stops at the first kind that can't be had, with count and total
// back at 0. Too little cash leaves them filled in: 2 packs at 30 with 50 in cash still give count
// 2 and total 60 beside the error.
Bill bill(const DayCycle& cycle, const std::string& merchant, const Value& cart) {
    Bill bill;
    const Dict shelf = stock(cycle.state, merchant);
    for (const auto& [kind, packs] : cart.dict()) {
        const std::string name(kind.is_text() ? kind.text() : "");
        // A kind that the shelf lacks reads as 0 packs, so the range 1 to 0 refuses it, and so
        // does a cart entry of 0.
        if (!packs.is_whole(1, shelf[name].whole())) return {.error = "商品库存或采购数量已变化。"};
        if (std::string locked = purchase_lock(cycle, merchant, name); !locked.empty())
            return {.error = locked};
        bill.count += packs.whole();
        bill.total += price(name) * packs.whole();
    }
    if (bill.count == 0) bill.error = "先选几件要买的货物。";
    if (cycle.state.cash < bill.total) bill.error = "现金不足，请减少采购数量。";
    return bill;
}

// The order of the checks matters: the vehicle and the bag must hold good before
// Carried::inventories is asked what travels with them, and later steps use the merchant without
// looking again whether there is one.
static std::string order_error(const DayCycle& cycle, const Value& order) {
    const GameState& state = cycle.state;
    const std::string& vehicle = order["vehicle"];
    const Int bag = order["bag"].whole();
    if (!find(order["merchant"])) return "找不到这个采购点。";
    // During a visit he can't switch to another shop, bag or vehicle by way of the order; all
    // three must equal what the visit has on record.
    if (active(state)) {
        const Dict here = visit(state);
        for (const KeyView& same : {KeyView("merchant"), KeyView("bag"), KeyView("vehicle")})
            if (here[same] != order[same]) return "请先到达这个采购点，并使用本次携带的行装。";
    }
    if (std::string refusal = trade_refusal(cycle); !refusal.empty()) return refusal;
    if (!Vehicles::is_option(state, vehicle)) return "请选择已经拥有的载具。";
    if (is_truck_broken(state, vehicle)) return "货车耐久已耗尽，请先修车或改为步行。";
    if (!is_trip_bag(state, bag)) return "请选择店内地面的随身背包。";
    const std::vector<std::string> carried = Carried::inventories(state, bag, vehicle);
    return std::ranges::find(carried, order["target"].text()) == carried.end()
               ? "请把货物装进本次背包或载具。"
               : "";
}

// Reads minutes and stamina from the quote, so preview must have filled them in first. Both limits
// include their edge: a way that costs 10 stamina can be gone with 10 left, not with 9. During a
// visit both costs are 0.
static std::string way_error(const DayCycle& cycle, const Value& quote) {
    if (cycle.state.minute + quote["minutes"].whole() > LATEST_AT_HOME) return "今晚来不及往返，请明天再去。";
    const Int stamina = quote["stamina"].whole();
    return cycle.survival().stamina < stamina ? format_text("前往采购点需要%d点体力。", stamina) : "";
}

// Where the goods go: to the places that he has chosen, or wherever there is room, in the order of the shelf.

static std::string lay_out(GameState& state, const Value& order) {
    const Value& cart = order["cart"];
    Dict laid;
    for (const Value& pack : order["layout"].list()) {
        const Value& kind = pack["kind"];
        // Each pack must have exactly these three entries, and its kind must be in the cart.
        if (pack.size() != 3 || !cart.has(kind) || !pack["cell"].is_cell() || !pack["rotated"].is_flag())
            return "待购物品的位置无效。";
        const LaidPack done =
            lay_pack(state, kind, order["target"], pack["cell"].cell(), pack["rotated"].flag());
        // Packs laid before a refusal stay in the state that was passed in, which is why
        // room_error tries the whole layout on a copy first.
        if (!done.refusal.empty()) return "这里放不下这件商品，换一个空位。";
        laid.set(kind, laid[kind].whole() + 1);
    }
    // Every pack paid for must have been laid, and no more: a cart of 2 ropes with only one in the
    // layout gives 1 against 2 and is refused.
    return laid == cart ? "" : "待购物品数量已变化。";
}

static std::string put_away(GameState& state, const Value& order) {
    if (!order["layout"].empty()) return lay_out(state, order);
    // Goes by the merchant's goods and not by the cart, so the same cart fills the space in the
    // same order each time. Goods that aren't in the cart come to 0 units. For 3 packs of 5, all
    // 15 units must find room; 14 are a refusal.
    for (const auto& [kind, full] : find(order["merchant"])->goods.dict()) {
        const std::string name(kind.text());
        const Int units = order["cart"][name].whole() * pack_size(name);
        if (put_units(state, name, order["target"], units, properties(name, state.day), true) < units)
            return "所选背包或货箱放不下，请少买一些或换装货位置。";
    }
    return "";
}

// At home he can have it put away, while what he took along stays in the bag. A vehicle is unloaded as a
// whole.
static void mark_bought(GameState& state, const std::string& target, const std::vector<Value>& before) {
    if (state.inventory_kind(target) != "bag") return;
    for (const Value& thing : state.contents(target)) {
        const auto same =
            std::ranges::find_if(before, [&](const Value& stack) { return stack["uid"] == thing["uid"]; });
        // A thing with the same uid and quantity as before got nothing from this purchase and
        // keeps its mark.
        if (same != before.end() && (*same)["quantity"] == thing["quantity"]) continue;
        // A new thing is marked to keep 0 units. A stack that grew keeps what it would have kept
        // before: if 8 of 8 were to stay and 5 were bought, the mark is 8 of 13.
        state.edit_item(thing["uid"].whole())["state"]["unload_keep"] =
            same == before.end() ? 0 : StorageRules::kept_units(*same);
    }
}

// On a copy of what he carries: a whole shop would take longer than a frame.
static std::string room_error(const DayCycle& cycle, const Value& order) {
    const GameState* shop = &cycle.state;
    std::optional<GameState> after_the_way;  // its fuel may come from the bag, and leave room there
    // Fuel is burnt before the goods are placed, in the same order as in buy, so the trial meets
    // the same free space. The shop is copied only when there is fuel to burn.
    if (const Int fuel = order["fuel"].whole(); fuel > 0) {
        shop = &after_the_way.emplace(*shop);
        if (std::string shortage = Fuel::burn_at_home(*after_the_way, fuel, order["bag"].whole());
            !shortage.empty())
            return shortage;
    }
    // carried() refers into a plan that ends with this statement, so the state is copied out of
    // it.
    GameState carried =
        MerchantPlan(*shop, order["bag"].whole(), order["vehicle"], order["target"]).carried();
    const Int before = carried.items().size();
    if (std::string refusal = put_away(carried, order); !refusal.empty()) return refusal;
    // The copy lacks the rest of the shop, so only its growth is added: 500 things in the shop and
    // a copy that goes from 20 to 23 make 503. Packs that join a stack add nothing.
    const Int things = shop->items().size() + carried.items().size() - before;
    return things > GameState::MOST_ITEMS ? "东西已经多得数不清了，先卖掉或用掉一些再来买吧。" : "";
}

// Buying.

Dict preview(const DayCycle& cycle, const Value& order) {
    // The context comes from the world as it is now, not from the order, so a quote made earlier
    // differs once that context has changed.
    Dict quote{{"merchant", order["merchant"].text()},
               {"cart", Dict(order["cart"])},
               {"layout", List(order["layout"])},
               {"bag", order["bag"].whole()},
               {"vehicle", order.get("vehicle", "walk")},
               {"target", order["target"].text()},
               {"context", context(cycle)},
               {"minutes", 0},
               {"fuel", 0},
               {"stamina", 0},
               {"count", 0},
               {"total", 0}};
    quote.set("error", order_error(cycle, quote));
    // Leaves here with the costs still 0, because the way and the bill need a merchant and a
    // vehicle that hold good.
    if (!quote["error"].text().empty()) return quote;
    // On a visit the costs of the way stay 0. From home, 25 minutes out and 30 back come to 55.
    if (!active(cycle.state)) {  // there and back
        const std::string& vehicle = quote["vehicle"];
        const Way way = way_from({}, site_id(quote["merchant"]), vehicle);
        quote.set("minutes", way.minutes + way.return_minutes);
        quote.set("fuel", way.fuel);
        quote.set("stamina", way.stamina);
    }
    const Bill due = bill(cycle, quote["merchant"], quote["cart"]);
    quote.set("count", due.count);
    quote.set("total", due.total);
    std::string error = due.error;
    if (error.empty()) error = way_error(cycle, quote);
    // Comes last because it copies state and places goods, while the checks before it only compare
    // numbers.
    if (error.empty()) error = room_error(cycle, quote);
    quote.set("error", error);
    return quote;
}

Dict preview(const DayCycle& cycle, const std::string& merchant, const MerchantPlan& plan) {
    return preview(cycle, Dict{{"merchant", merchant},
                               {"cart", plan.cart()},
                               {"layout", plan.layout()},
                               {"bag", plan.bag},
                               {"vehicle", plan.vehicle},
                               {"target", plan.target}});
}

// Expects the whole quote that preview gave, not just an order: any entry that comes out
// differently now, from price to context, is a refusal before anything is touched.
std::string buy(DayCycle& cycle, const Value& expected) {
    const Dict quote = preview(cycle, expected);
    if (quote != expected) return "价格、库存或装货位置已变化，请重新确认。";
    if (!quote["error"].text().empty()) return quote["error"];
    GameState& state = cycle.state;
    if (std::string shortage = Fuel::burn_at_home(state, quote["fuel"].whole(), quote["bag"].whole());
        !shortage.empty())
        return shortage;
    // Must be taken before put_away, since mark_bought compares against it to find what was
    // bought.
    const std::vector<Value> carried = state.contents(quote["target"]);
    if (std::string refusal = put_away(state, quote); !refusal.empty()) return refusal;
    mark_bought(state, quote["target"], carried);
    take_from_shelf(state, quote["merchant"], quote["cart"]);
    state.cash -= quote["total"].whole();
    state.minute += quote["minutes"].whole();
    cycle.survival().stamina -= quote["stamina"].whole();
    // Has to come last: the receipt takes the world as it now stands for its "after", so a later
    // change would keep the purchase from being undone.
    write_receipt(cycle, quote);
    return "";
}

// Making room in the store.

Dict arrange_preview(const DayCycle& cycle, const std::string& merchant, Int uid, const std::string& target,
                     Cell cell, bool rotated) {
    Dict quote{{"merchant", merchant}, {"uid", uid},         {"target", target},
               {"cell", cell},         {"rotated", rotated}, {"context", context(cycle)}};
    const auto error = [&]() -> std::string {
        const GameState& state = cycle.state;
        const Dict here = visit(state);
        // Unlike buying, this can't be done from home: there must be a visit, and to this very
        // merchant.
        if (here.empty() || here["merchant"] != merchant) return "请在当前商店整理随身物品。";
        const std::vector<std::string> carried =
            Carried::inventories(state, here["bag"].whole(), here["vehicle"]);
        const auto is_carried = [&](const std::string& inventory) {
            return std::ranges::find(carried, inventory) != carried.end();
        };
        if (!is_carried(state.item(uid)["inventory"]) || !is_carried(target))
            return "只能整理本次随身背包或载具里的物品。";
        // Tried on the copy inside a plan, so a preview leaves the real things where they are.
        return MerchantPlan(state, here["bag"].whole(), here["vehicle"], target)
            .arrange_error(uid, cell, rotated);
    };
    quote.set("error", error());
    return quote;
}

// Works like buy: the preview is made again from the entries of the old one, and the thing moves
// only if both are equal and without error.
std::string arrange(DayCycle& cycle, const Value& expected) {
    const Dict quote =
        arrange_preview(cycle, expected["merchant"], expected["uid"].whole(), expected["target"],
                        expected.get("cell", GameState::NO_CELL), expected["rotated"].flag());
    if (quote != expected) return "物品或位置已变化，请重新拖动。";
    if (!quote["error"].text().empty()) return quote["error"];
    return arrange_item(cycle.state, quote["uid"].whole(), quote["target"], quote["cell"].cell(),
                        quote["rotated"].flag());
}

}  // namespace MapMerchants
