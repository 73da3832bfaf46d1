// With the freight truck to a wholesaler, and what is bought there.
#include "base/chance.h"
#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/survival.h"
#include "rules/trips/field_context.h"
#include "rules/trips/freight_departure.h"
#include "rules/trips/freight_suppliers.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/vehicles.h"
#include "rules/trips/way.h"

namespace FreightSuppliers {

static constexpr const char* TRUCK = "freight_truck";

static std::string depart_error(const DayCycle& cycle, const Supplier* supplier, const Value& quote) {
    if (!supplier) return "找不到这个采购点。";
    const GameState& state = cycle.state;
    const FieldContext here = field_context(cycle.exploration());
    if (!here.is_home() && here.vehicle != TRUCK) return "采购需要大货车，请先回家换车。";
    if (std::string error = FreightTrade::onward_error(cycle, site_id(quote["supplier"]), quote);
        !error.empty())
        return error;
    if (cycle.phase != "morning" || state.minute >= LATEST_AT_HOME) return "请在营业前出发采购。";
    if (!Vehicles::is_option(state, TRUCK)) return "采购需要大货车。";
    if (MapMerchants::is_truck_broken(state, TRUCK)) return "货车耐久已耗尽，请先修车。";
    if (!MapMerchants::is_trip_bag(state, quote["bag"].whole())) return "请选择店内地面的随身背包。";
    const Way way = way_of(quote);
    if (cycle.survival().stamina < way.stamina) return format_text(Survival::TIRED_FOR_FREIGHT, way.stamina);
    if (quote["available"].whole() < way.fuel) return format_text("往返燃料不足，需要%d份。", way.fuel);
    return quote["stock"].whole() > 0 ? "" : "该地点暂时售罄，等下一天补产。";
}

Dict depart_preview(const DayCycle& cycle, const std::string& id, Int bag) {
    Dict quote = FreightTrade::quote_to(cycle, site_id(id), bag, TRUCK);
    quote.set("supplier", id);
    quote.set("stock", stock(cycle.state, id));
    quote.set("error", depart_error(cycle, find(id), quote));
    return quote;
}

std::string depart(DayCycle& cycle, const Value& expected) {
    const GameState& state = cycle.state;
    const std::string id = expected["supplier"];
    const Int bag = expected["bag"].whole();
    const Dict quote = depart_preview(cycle, id, bag);
    if (quote != expected) return "采购出发清单已变化，请重新确认。";
    if (!quote["error"].text().empty()) return quote["error"];
    const Supplier& supplier = *find(id);
    const FreightTrade::Level& level = FreightTrade::level_of(as_call(supplier));
    Dict call = as_call(supplier);
    call.set("id", 1);
    call.set("pricing_version", 3);
    call.set("multiplier", level.multiplier);
    call.set("day", state.day);
    call.set("expires", state.day + level.lifetime - 1);
    call.set("categories", List{"food"});
    call.set("seed", text_hash(format_text("supply:%s:%d", id, state.day)));
    call.set("threat", supplier.level);
    FreightTrade::set_out(
        cycle, {{"mode", "purchase"}, {"supplier", id}, {"spent", 0}, {"demand", call}, {"bag", bag}}, quote);
    return "";
}

// Buying. Every unit becomes a stack of its own.

static const char* NO_ROOM = "货箱放不下这批货，请减少数量或换个落点。";

static bool is_there(const GameState& state, const std::string& id) {
    const Value trip = FreightTrade::trip(state);
    return FreightTrade::is_purchase(trip) && trip["supplier"] == id && FreightTrade::is_at(state, "trade");
}

static Int load(GameState& state, const Supplier& supplier, Cell cell) {
    const std::string id(supplier.id), kind(supplier.kind);
    return state.add_item(kind, Vehicles::cargo_id(TRUCK), cell, 1, properties(id, state.day));
}

static List placements(const GameState& state, const Supplier& supplier, Int amount, Cell first) {
    GameState copy = state;
    const Dict goods = properties(std::string(supplier.id), state.day);
    List cells;
    for (Int unit = 0; unit < amount; ++unit) {
        const bool is_placed = unit == 0 && first.x >= 0;
        const Cell cell = is_placed ? first
                                    : copy.first_space(std::string(supplier.kind), Vehicles::cargo_id(TRUCK),
                                                       false, 0, goods);
        if (cell == GameState::NO_CELL || load(copy, supplier, cell) == 0) return {};
        cells.push(cell);
    }
    return cells;
}

Dict buy_preview(const DayCycle& cycle, const std::string& id, Int amount, Cell cell) {
    const GameState& state = cycle.state;
    const Supplier* supplier = find(id);
    const Int unit = price(id, state.day), in_stock = stock(state, id), total = product(unit, amount);
    const char* error = !supplier                         ? "找不到这个采购点。"
                        : !is_there(state, id)            ? "先抵达该采购点，再购买货物。"
                        : amount < 1 || amount > in_stock ? "请选择现有库存内的采购数量。"
                        : state.cash < total              ? "现金不足，请减少采购数量。"
                                                          : "";
    const bool is_possible = *error == 0;
    const List cells = is_possible ? placements(state, *supplier, amount, cell) : List();
    return {{"supplier", id},      {"amount", amount},
            {"cell", cell},        {"day", state.day},
            {"cash", state.cash},  {"revision", FreightTrade::data(state)["revision"].whole()},
            {"stock", in_stock},   {"cargo", List(state.contents(Vehicles::cargo_id(TRUCK)))},
            {"placements", cells}, {"unit", unit},
            {"total", total},      {"error", is_possible && cells.empty() ? NO_ROOM : error}};
}

std::string buy(DayCycle& cycle, const Value& expected) {
    GameState& state = cycle.state;
    const std::string id = expected["supplier"];
    const Dict quote = buy_preview(cycle, id, expected["amount"].whole(), expected.get("cell", ANYWHERE));
    if (quote != expected) return "数量、价格或货箱已变化，请重新确认采购。";
    if (!quote["error"].text().empty()) return quote["error"];
    for (const Value& cell : quote["placements"].list())
        if (load(state, *find(id), cell.cell()) == 0) return "装车失败，本批采购未完成。";
    const Int total = quote["total"].whole();
    state.cash -= total;
    FreightTrade::edit_data(state)["supplies"]["stocks"][id] -= quote["amount"];
    FreightTrade::edit_data(state)["trip"]["spent"] += total;
    return "";
}

}  // namespace FreightSuppliers
