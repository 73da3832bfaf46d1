#include "rules/trips/freight_sale.h"

#include <algorithm>

#include "rules/day/day_cycle.h"
#include "rules/items/food_quality.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"
#include "rules/items/living_resources.h"
#include "rules/items/weapons.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trade/trading.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_demand_limits.h"
#include "rules/trips/freight_trade.h"

namespace FreightTrade {

static const std::string& category_of(const Value& item) {
    return ItemCatalog::get_definition(item["kind"]).category;
}

bool accepts(const Value& item, const Value& call, bool while_it_lasts) {
    if (ShopQuickActions::is_protected(item) || !item["inner"].text().empty() || !FoodQuality::usable(item))
        return false;
    const std::string& category = category_of(item);
    if (!call["categories"].contains(category)) return false;
    if (while_it_lasts && FreightDemandLimits::remaining(call, category) <= 0) return false;
    if (category == "water")
        return LivingResources::vessel(item) && !LivingResources::dirty(item) &&
               LivingResources::volume(item) > 0;
    const bool is_weapon = Weapons::base_profile(item["kind"]);
    return category != "weapon" || (is_weapon && item["state"].get("durability", 100) > 0);
}

Int unit_price(const Value& item, const Value& call) {
    return ItemValues::whole_price(Trading::condition_value(item) * call["multiplier"].number());
}

static const char* sale_error(const Value& quote) {
    if (!quote["items"].empty()) return "";
    if (quote["remaining_units"].whole() == 0) return "携带货物不符合求购清单，留用和已装备物品不会出售。";
    return quote["budget_limited_units"].whole() > 0
               ? "营地剩余预算不足，本次货物保留，可返回或改去其他营地。"
               : "营地需求数量已收满，本次货物保留，可返回或改去其他营地。";
}

Dict cargo_quote(const std::vector<Value>& goods, const Value& call) {
    const Int budget = budget_left(call);
    Int total = 0, left = 0, beyond_limit = 0, beyond_budget = 0;
    Dict wanted;  // by category, what is still to be had
    List lines;
    for (const Value& item : goods) {
        if (!accepts(item, call, false)) continue;
        const std::string& category = category_of(item);
        const Int unit = unit_price(item, call), units = item["quantity"].whole();
        const Int still = wanted.get(category, FreightDemandLimits::remaining(call, category));
        const Int allowed = std::min(units, still), amount = std::min(allowed, (budget - total) / unit);
        beyond_limit += units - allowed;
        beyond_budget += allowed - amount;
        left += units - amount;
        wanted.set(category, still - amount);
        if (amount == 0) continue;
        lines.push(Dict{{"item", item}, {"unit", unit}, {"amount", amount}});
        total += unit * amount;
    }
    Dict quote{{"items", lines},
               {"total", total},
               {"budget", budget},
               {"remaining_units", left},
               {"quantity_limited_units", beyond_limit},
               {"budget_limited_units", beyond_budget}};
    quote.set("error", sale_error(quote));
    return quote;
}

static void put_dearest_first(std::vector<Value>& goods, const Value& call) {
    std::ranges::stable_sort(goods, std::greater(),
                             [&](const Value& item) { return unit_price(item, call); });
}

Int income(std::vector<Value> goods, const Value& call) {
    put_dearest_first(goods, call);
    return cargo_quote(goods, call)["total"].whole();
}

static std::vector<Value> carried(const GameState& state, const List& uids) {
    std::vector<Value> goods = FreightDelivery::trip_goods(state, trip(state)), chosen;
    if (uids.empty()) {
        put_dearest_first(goods, trip(state)["demand"]);
        return goods;
    }
    for (const Value& uid : uids.list())
        std::ranges::copy_if(goods, std::back_inserter(chosen),
                             [&](const Value& item) { return item["uid"] == uid; });
    return chosen;
}

static Dict quote_for(const GameState& state, const List& uids) {
    const char* refusal = is_purchase(trip(state)) ? "采购点只供货，请前往求购地点出售。"
                          : !is_at(state, "trade") ? "请先抵达营地并清除入口威胁。"
                                                   : nullptr;
    if (refusal) return {{"items", List()}, {"total", 0}, {"error", refusal}};
    return cargo_quote(carried(state, uids), trip(state)["demand"]);
}

Dict sale_preview(const GameState& state, Int uid) {
    Dict quote = quote_for(state, uid == 0 ? List() : List{uid});
    quote.set("uid", uid);
    quote.set("revision", data(state)["revision"].whole());
    return quote;
}

static std::string selection_error(const GameState& state, const List& uids) {
    const std::vector<Value> goods = carried(state, {});
    for (Int place = 0; place < uids.size(); ++place) {
        const Value& uid = uids[place];
        const auto& all = uids.list();
        if (!uid.is_whole() || std::ranges::count(all, uid) > 1) return "出售清单无效。";
        const auto chosen =
            std::ranges::find_if(goods, [&](const Value& item) { return item["uid"] == uid; });
        if (chosen == goods.end() || !accepts(*chosen, trip(state)["demand"], false))
            return "只能出售本次携带且符合求购的货物。";
    }
    return uids.empty() ? "先选择要出售的货物。" : "";
}

Dict selection_preview(const GameState& state, const List& uids) {
    const Dict whole = quote_for(state, uids);
    Dict quote{{"uids", uids},
               {"site", site_of(trip(state))},
               {"revision", data(state)["revision"].whole()},
               {"items", List()},
               {"total", 0},
               {"budget", whole["budget"].whole()},
               {"remaining_units", uids.empty() ? 0 : whole["remaining_units"].whole()},
               {"error", whole["error"]}};
    if (!quote["error"].text().empty()) return quote;
    quote.set("error", selection_error(state, uids));
    if (!quote["error"].text().empty()) return quote;
    for (const KeyView& entry : {KeyView("items"), KeyView("total"), KeyView("quantity_limited_units"),
                                 KeyView("budget_limited_units")})
        quote.set(entry, whole[entry]);
    return quote;
}

// The call is known twice, to the trip and to the radio, and both must agree.
static void record_sale(GameState& state, const Value& quote) {
    const Int total = quote["total"].whole();
    const Edit trip = edit_data(state)["trip"], call = trip["demand"];
    FreightDemandLimits::migrate(call);
    for (const Value& line : quote["items"].list()) {
        const Int amount = line["amount"].whole();
        call["quantity_sold"][category_of(line["item"])] += amount;
        ShopQuickActions::take(state, line["item"]["uid"].whole(), amount);
    }
    state.cash += total;
    trip["earned"] += total;
    call["budget_spent"] += total;
    const Edit heard = edit_data(state)["demands"];
    for (Int place = 0; place < heard.size(); ++place) {
        if (heard[place]["id"] != call["id"]) continue;
        for (const KeyView& entry : {KeyView("budget_spent"), KeyView("quantity_version"),
                                     KeyView("quantity_limits"), KeyView("quantity_sold")})
            heard[place].set(entry, call[entry]);
    }
}

std::string sell(DayCycle& cycle, const Value& expected) {
    const Dict quote = sale_preview(cycle.state, expected["uid"].whole());
    if (quote != expected) return "货物或报价已经变化，请重新确认。";
    if (!quote["error"].text().empty()) return quote["error"];
    record_sale(cycle.state, quote);
    return "";
}

std::string sell_selected(DayCycle& cycle, const Value& expected) {
    if (!expected["uids"].is_list()) return "出售清单无效。";
    const Dict quote = selection_preview(cycle.state, expected["uids"]);
    if (quote != expected) return "地点、货物或报价已变化，请重新确认。";
    if (!quote["error"].text().empty()) return quote["error"];
    record_sale(cycle.state, quote);
    return "";
}

}  // namespace FreightTrade
