#include "rules/expedition/scarcity.h"

#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/guide/item_metadata.h"
#include "rules/items/food_nutrition.h"
#include "rules/items/item_catalog.h"
#include "rules/trade/customer_trade_roles.h"

namespace Scarcity {

namespace {

constexpr int POINTS = 5;
using Curve = double[POINTS];

constexpr Int DAYS[POINTS] = {7, 14, 28, 42, 56};
constexpr Curve WATER_PRICE = {1.0, 1.15, 1.6, 2.5, 4.0};
constexpr Curve FOOD_PRICE = {1.0, 1.05, 1.15, 1.3, 1.5};
constexpr Curve WATER_SEARCH = {1.0, 0.85, 0.6, 0.35, 0.2};
constexpr Curve FOOD_SEARCH = {1.0, 0.9, 0.65, 0.4, 0.25};

double curve(Int day, const Curve& values) {
    if (day <= DAYS[0]) return values[0];
    for (int point = 1; point < POINTS; ++point) {
        if (day > DAYS[point]) continue;
        const Int from = DAYS[point - 1];
        const double share = static_cast<double>(day - from) / static_cast<double>(DAYS[point] - from);
        return values[point - 1] + (values[point] - values[point - 1]) * share;
    }
    return values[POINTS - 1];
}

enum class Group : char { plentiful, raw_water, water, food };

Group group(const std::string& kind) {
    if (kind == "raw_water") return Group::raw_water;
    if (kind == "feed") return Group::food;
    if (ItemMetadata::has_tag(kind, "drinkable")) return Group::water;
    const bool is_food = ItemCatalog::get_definition(kind).category == "food";
    return is_food && FoodNutrition::feedable(kind) ? Group::food : Group::plentiful;
}

Int at_least_one(double amount) { return std::max<Int>(1, rounded(amount)); }

}  // namespace

double price(const std::string& kind, Int day) {
    const Group goods = group(kind);
    if (goods == Group::plentiful) return 1;
    const double factor = curve(day, goods == Group::food ? FOOD_PRICE : WATER_PRICE);
    return goods == Group::raw_water ? 1 + (factor - 1) / 3 : factor;
}

double search(const std::string& kind, Int day) {
    const Group goods = group(kind);
    if (goods == Group::plentiful) return 1;
    const double share = curve(day, goods == Group::food ? FOOD_SEARCH : WATER_SEARCH);
    return goods == Group::raw_water ? 0.5 + 0.5 * share : share;
}

static bool is_found(const Value& customer, const Value& offer, Int day) {
    const double share = search(offer["kind"], day);
    Random chance(text_hash(format_text("scarcity_supply:%d:%s:%s", day, customer["id"], offer["id"])));
    return share == 1 || chance.real() <= share;
}

static Value rationed(Value offer, Int day) {
    const std::string kind = offer["kind"];
    const double share = search(kind, day), factor = price(kind, day);
    const Int base = offer.get("base_price", offer["price"].whole()), units = offer["quantity"].whole();
    offer.set("price", at_least_one(offer["price"].number() * factor));
    offer.set("base_price", at_least_one(static_cast<double>(base) * factor));
    if (share < 1 && units > 0 && !offer["rationed"].flag()) {
        offer.set("quantity", at_least_one(static_cast<double>(units) * share));
        offer.set("rationed", true);  // prices are made anew when the shop opens, but nobody runs shorter
    }
    return offer;
}

void supplies(Edit customer, Int day) {
    const Value offers = customer["offers"];
    List kept;
    for (const Value& offer : offers.list())
        if (is_found(customer, offer, day)) kept.push(rationed(offer, day));
    customer["offers"] = kept;
    if (CustomerTradeRoles::buys(customer) || CustomerTradeRoles::brings_something(customer)) return;

    // Who only sells would come for nothing.
    const auto& all = offers.list();
    const auto last =
        std::ranges::find_if(all, [](const Value& offer) { return offer["quantity"].whole() > 0; });
    if (last != all.end()) customer["offers"].push(rationed(*last, day));
}

}  // namespace Scarcity
