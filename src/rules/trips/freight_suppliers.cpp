#include "rules/trips/freight_suppliers.h"

#include <algorithm>

#include "rules/expedition/exploration_geography.h"
#include "rules/items/game_state.h"
#include "rules/items/item_values.h"
#include "rules/trips/freight_trade.h"

namespace FreightSuppliers {

static constexpr Supplier ALL[] = {
    {"orchard", "果园大宗", "果园批发点", "apple", 10, 30, 0, 2, 60, "orchard", {0.055F, -0.025F}},
    {"slaughter", "屠宰大宗", "屠宰场", "meat_medium", 5, 15, 1, 2, 80, "poultry", {0.045F, -0.045F}},
    {"factory", "罐头大宗", "罐头厂", "luncheon_meat", 5, 15, 1, 4, 100, "garage", {0.05F, 0.025F}}};
constinit const std::span<const Supplier> DEFINITIONS = ALL;

const Supplier* find(const std::string& id) {
    const auto found = std::ranges::find(DEFINITIONS, id, &Supplier::id);
    return found == DEFINITIONS.end() ? nullptr : &*found;
}

Point site(const Supplier& supplier) {
    const Point near = *ExplorationGeography::site(std::string(supplier.near));
    return {near.x + supplier.aside.x, near.y + supplier.aside.y};
}

std::string site_id(const std::string& id) { return "supply_" + id; }

Value as_call(const Supplier& supplier) {
    return Dict{{"name", supplier.saved_name},
                {"level", supplier.level},
                {"minutes", supplier.minutes},
                {"fuel", supplier.fuel}};
}

Dict properties(const std::string& id, Int day) {
    if (id == "slaughter") return {{"mass_g", 200}, {"species", "pig"}, {"medium_horizontal", true}};
    return {{"born_day", day}};
}

Int price(const std::string& id, Int day) {
    constexpr double DISCOUNT = 90;  // percent
    const Supplier* supplier = find(id);
    if (!supplier) return 0;
    return ItemValues::whole_price(ItemValues::item_value(std::string(supplier->kind), properties(id, day)) *
                                   DISCOUNT / 100);
}

// What they have. They begin with what a day brings.

static Dict initial(Int day) {
    Dict stocks;
    for (const Supplier& supplier : DEFINITIONS) stocks.set(supplier.id, supplier.daily);
    return {{"version", 1}, {"last_day", day}, {"stocks", stocks}};
}

static Dict record(const GameState& state) {
    const Dict freight = FreightTrade::data(state);
    return freight.has("supplies") ? Dict(freight["supplies"]) : initial(state.day);
}

Int stock(const GameState& state, const std::string& id) { return record(state)["stocks"][id].whole(); }

void ensure(GameState& state) { FreightTrade::edit_data(state)["supplies"] = record(state); }

void morning(GameState& state) {
    ensure(state);
    const Edit supplies = FreightTrade::edit_data(state)["supplies"];
    const Int days = std::max<Int>(0, state.day - supplies["last_day"].whole());
    if (days == 0) return;
    for (const Supplier& supplier : DEFINITIONS) {
        const Int before = supplies["stocks"][supplier.id].whole();
        supplies["stocks"][supplier.id] = std::min(supplier.cap, before + days * supplier.daily);
    }
    supplies["last_day"] = state.day;
}

std::string validation_error(const Value& supplies, Int day) {
    const Value& stocks = supplies["stocks"];
    if (!supplies["version"].is_whole(1, 1) || !supplies["last_day"].is_whole(1, day) || !stocks.is_dict() ||
        stocks.size() != static_cast<Int>(DEFINITIONS.size()))
        return "采购点资料无效。";
    const bool is_sound = std::ranges::all_of(
        DEFINITIONS, [&](const Supplier& supplier) { return stocks[supplier.id].is_whole(0, supplier.cap); });
    return is_sound ? "" : "采购点库存无效。";
}

}  // namespace FreightSuppliers
