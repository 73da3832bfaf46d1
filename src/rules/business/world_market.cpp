// What the town's events do to prices, to the day's customers and to the roads.
#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/business/world_events.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"
#include "rules/items/water_value.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/trading.h"

namespace WorldEvents {

namespace {

using Goods = const ItemDefinition&;
bool is_food(Goods goods) { return goods.category == "food"; }
bool is_raw(Goods goods) { return goods.raw; }
bool is_material(Goods goods) { return goods.category == "material"; }
// Raw water shares the category but is left out, so a water shortage leaves its price alone and
// change_stock adds to its stock instead.
bool is_clean_water(Goods goods) { return goods.category == "water" && goods.kind != "raw_water"; }
bool is_festive(Goods goods) { return is_food(goods) || goods.category == "alcohol"; }
bool comes_by_road(Goods goods) { return is_material(goods) || goods.category == "ammo"; }

// The first row that fits holds.
constexpr struct {
    std::string_view event;
    bool (*touches)(Goods);
    // Multipliers on the usual price; 1 leaves that side as it is. Material during a caravan costs
    // 0.85 of the usual to buy and sells unchanged.
    double buying, selling;
} PRICES[] = {
    {"food", is_raw, 1.25, 1.2},       {"food", is_food, 1.6, 1.4},
    {"caravan", is_material, 0.85, 1}, {"water", is_clean_water, 1.4, 1.25},
    {"festival", is_festive, 1, 1.2},  {"blockade", comes_by_road, 1.25, 1},
};

// Every matching row applies here, unlike in PRICES: a festival raises both food and alcohol.
constexpr struct {
    std::string_view event, category;
} WISHES[] = {{"food", "food"}, {"water", "water"}, {"festival", "food"}, {"festival", "alcohol"}};
constexpr Int MORE_WISHED = 2;

// A marked offer of 5 units grows to 6, one of 6 stays.
constexpr Int MOST_UNITS = 6;                      // of an offer that has become richer
constexpr double MORE_MET = 0.15, MOST_MET = 0.9;  // chances, during a riot

// These customers are passed over entirely, so their prices, stock and demand stay as their errand
// set them.
bool has_own_errand(const Value& customer) {
    return customer.has("bulk_order") || customer["tutorial_visit"].flag() ||
           ShopVisitorEvents::active(customer);
}

// Two in five offers of food.
bool runs_short(const Value& customer, const Value& offer) {
    // Hashing the two ids instead of drawing at random gives the same answer whenever the same
    // pair is asked about.
    return text_hash(format_text("food-cut:%s:%s", customer["id"], offer["id"])) % 5 < 2;
}

// Who only sells keeps his last unit, or he would come for nothing.
bool can_spare_one(const Value& customer) {
    // Counts units over all offers, not just the one at hand: with two offers of 1 unit the sum is
    // 2, so one of them may drop to 0.
    Int units = 0;
    for (const Value& offer : customer["offers"].list()) units += offer["quantity"].whole();
    return units > 1 || CustomerTradeRoles::buys(customer);
}

// Runs only on a customer's first adjustment; a repeat would take another unit away.
void change_stock(const std::string& event, const Value& customer, Edit offer) {
    const ItemDefinition& goods = ItemCatalog::get_definition(offer["kind"]);
    if (event == "food" && is_food(goods) && offer["quantity"].whole() > 0 && can_spare_one(customer) &&
        runs_short(customer, offer))
        offer["quantity"] -= 1;
    const bool sells_once = goods.kind == "intel";  // a second map of the place would be paid for nothing
    // Only leaves a mark. The unit itself is added by adjust_offer, which must therefore run
    // afterwards.
    if ((event == "caravan" && is_material(goods) && !sells_once) ||
        (event == "water" && goods.kind == "raw_water"))
        offer["world_stock_extra"] = 1;
}

// Multiplies the price in place, so it must run once per offer. Twice at 1.6 would make 2.56 times
// the price; world_priced lets adjust skip offers already done.
void adjust_offer(const GameState& state, Edit offer) {
    // The state of an offer counts as well as its kind, so the price row is looked up by what
    // WaterValue returns, not by the kind alone.
    const std::string priced = WaterValue::priced_kind(offer["kind"], offer["state"]);
    offer["price"] = ItemValues::whole_price(offer["price"].number() * factor(state, priced));
    offer["world_priced"] = true;
    if (offer["world_stock_extra"].whole() > 0 && offer["quantity"].whole() < MOST_UNITS)
        offer["quantity"] += 1;
}

// May run again for the same customer. Offers that have no world_priced mark by then still get
// their price, but stock and demand change only the first time.
void adjust(const GameState& state, const std::string& event, Edit customer) {
    // Read before the flag is set below, because the whole first pass depends on it.
    const bool is_new = !customer["world_adjusted"].flag();
    for (Int place = 0; place < customer["offers"].size(); ++place) {
        const Edit offer = customer["offers"][place];
        if (offer["world_priced"].flag()) continue;
        if (is_new) change_stock(event, customer, offer);
        adjust_offer(state, offer);
    }
    if (!is_new) return;
    customer["world_adjusted"] = true;
    for (const auto& wish : WISHES) {
        // Raises only a demand that is already there: a festival turns a demand for 3 food into 5,
        // and adds no alcohol for somebody who wants none.
        if (wish.event == event && customer["demand"].has(wish.category))
            customer["demand"][wish.category] += MORE_WISHED;
    }
}

// He comes with world_adjusted set, so a later pass does not raise his demand of 6 food and 4
// alcohol again.
void invite_festival_buyer(Trading& trading) {
    trading.invite(Dict{{"id", format_text("%d_festival", trading.state.day)},
                        {"name", "营地集会采购员"},
                        {"contact", "merchant"},
                        {"budget", 1200},
                        {"demand", Dict{{"food", 6}, {"alcohol", 4}}},
                        {"offers", List()},
                        {"price_rules", Dict{{"market", "normal"}, {"favorite", "meal"}, {"premium", 0}}},
                        {"world_adjusted", true}});
}

}  // namespace

// The order of PRICES decides. Raw food during a food shortage meets the is_raw row first and is
// bought at 1.25, not at the 1.6 of other food. Without a fitting row the factor is 1.
double factor(const GameState& state, const std::string& kind, bool buying) {
    const Value& event = active(state)["kind"];
    const ItemDefinition& goods = ItemCatalog::get_definition(kind);
    for (const auto& row : PRICES) {
        if (event == row.event && row.touches(goods)) return buying ? row.buying : row.selling;
    }
    return 1;
}

void adjust_customers(Trading& trading) {
    const std::string event = active(trading.state)["kind"];
    // Leaves without marking anybody, so customers still count as new if an event is active at a
    // later call.
    if (event.empty()) return;
    for (Int place = 0; place < trading.customers.size(); ++place) {
        if (!has_own_errand(trading.customers[place]))
            adjust(trading.state, event, trading.edit_customer(place));
    }
    // Invited after the loop, so this pass does not go over him.
    if (event == "festival") invite_festival_buyer(trading);
}

Int delivery_delay(const GameState& state) { return active(state)["kind"] == "blockade" ? 1 : 0; }

bool affected(const GameState& state, const std::string& place) {
    return find(active(state)["kind"]).places.contains(place);
}

double encounter(const GameState& state, const std::string& place, double usual) {
    const bool riot = active(state)["kind"] == "zombies" && affected(state, place);
    // A usual chance of 0.8 would become 0.95 and is held at 0.9.
    return riot ? std::min(MOST_MET, usual + MORE_MET) : usual;
}

}  // namespace WorldEvents
