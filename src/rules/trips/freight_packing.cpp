#include "rules/trips/freight_packing.h"

#include <algorithm>

#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/items/storage_rules.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trips/cargo.h"
#include "rules/trips/carried.h"
#include "rules/trips/freight_sale.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/vehicles.h"

namespace FreightTrade {

static constexpr const char *TRUCK = "freight_truck", *LEFT_HOME = "出发后不能从家里装货。";

static bool is_among(const std::vector<std::string>& grids, const std::string& grid) {
    return std::ranges::find(grids, grid) != grids.end();
}

static std::vector<std::string> carried_in(const GameState& state, const Load& load) {
    return load.vehicle.empty() ? std::vector<std::string>{load.inventory}
                                : Carried::inventories(state, load.bag, load.vehicle);
}

// Whether it may go along at all, wherever it lies.
static bool is_loose(const GameState& state, const Value& item) {
    return !Carried::is_protected(state, item) && item["inner"].text().empty() &&
           !item["state"].has("factory_hold");
}

static std::string pack_error(const GameState& state, Int id, const Value& item, Cell cell, const Load& load,
                              bool is_chosen) {
    const std::string &target = load.inventory, &from = item["inventory"];
    if (item.is_nothing() || !state.inventories.has(target)) return "物品或货箱已不存在。";
    const std::vector<std::string> carried = carried_in(state, load);
    if (is_chosen && !(Vehicles::is_option(state, load.vehicle) && is_among(carried, target) &&
                       MapMerchants::is_trip_bag(state, load.bag)))
        return "请选择本次背包或已拥有的载具。";
    const bool is_there = from == target;
    const bool may_arrange = is_there && is_purchase(trip(state)) && is_at(state, "trade");
    if (active(state) && !may_arrange) return LEFT_HOME;
    const Int uid = item["uid"].whole();
    const bool is_at_hand =
        is_there || (is_chosen && is_among(carried, from)) || StorageRules::shop_accessible(state, uid);
    if (!is_loose(state, item) || !is_at_hand) return "请选择未留用、未装备的货物。";
    if (!is_there && id > 0 && !accepts(item, demand(state, id))) return "这件货物不符合本次求购条件。";
    return state.placement_error(item["kind"], target, cell, item["rotated"].flag(), uid);
}

Dict pack_preview(const GameState& state, Int id, Int uid, Cell cell, const Load& load) {
    const bool is_chosen = !load.inventory.empty();
    const Load where = is_chosen ? load : Load{Vehicles::cargo_id(TRUCK)};
    const Value& item = state.item(uid);
    Dict plan{{"uid", uid},
              {"id", id},
              {"cell", cell},
              {"item", item},
              {"revision", data(state)["revision"].whole()}};
    plan.set("error", pack_error(state, id, item, cell, where, is_chosen));
    if (!is_chosen) return plan;
    plan.set("target", load.inventory);
    plan.set("bag", load.bag);
    plan.set("vehicle", load.vehicle);
    return plan;
}

std::string pack_at(DayCycle& cycle, const Value& plan) {
    GameState& state = cycle.state;
    const Load load{plan["target"], plan["bag"].whole(), plan["vehicle"]};
    const Int uid = plan["uid"].whole();
    const Cell cell = plan.get("cell", GameState::NO_CELL);
    const Dict now = pack_preview(state, plan["id"].whole(), uid, cell, load);
    if (now != plan) return "装车清单已变化，请重新拖动。";
    if (!now["error"].text().empty()) return now["error"];
    const std::string target = load.inventory.empty() ? Vehicles::cargo_id(TRUCK) : load.inventory;
    return state.move_item(uid, target, cell, state.item(uid)["rotated"].flag());
}

namespace {

struct Place {
    std::string error, inventory;
    Cell cell = GameState::NO_CELL;
};

Place place_at_home(const GameState& state, Int uid, Int bag, const std::string& vehicle) {
    const Value& item = state.item(uid);
    const bool is_chosen = !vehicle.empty();
    if (is_chosen && !(Vehicles::is_option(state, vehicle) && MapMerchants::is_trip_bag(state, bag)))
        return {"请选择本次背包或载具。"};
    if (active(state)) return {"回家后再卸货。"};
    const std::vector<std::string> carried = carried_in(state, {Vehicles::cargo_id(TRUCK), bag, vehicle});
    if (!is_among(carried, item["inventory"]) || Carried::is_protected(state, item))
        return {"请选择本次背包或载具里未留用的货物。"};
    for (const std::string& box : StorageRules::destinations(state, item["kind"])) {
        const Cell cell = state.first_space(item["kind"], box, item["rotated"].flag(), uid);
        if (cell != GameState::NO_CELL) return {"", box, cell};
    }
    return {"仓库放不下，货物继续留在车上。"};
}

}  // namespace

Dict unpack_preview(const GameState& state, Int uid, Int bag, const std::string& vehicle) {
    const Place place = place_at_home(state, uid, bag, vehicle);
    Dict plan{{"uid", uid},
              {"item", state.item(uid)},
              {"revision", data(state)["revision"].whole()},
              {"inventory", place.inventory},
              {"cell", place.cell},
              {"error", place.error}};
    if (vehicle.empty()) return plan;
    plan.set("bag", bag);
    plan.set("vehicle", vehicle);
    return plan;
}

std::string unpack_one(DayCycle& cycle, const Value& plan) {
    GameState& state = cycle.state;
    const Int uid = plan["uid"].whole();
    const Dict now = unpack_preview(state, uid, plan["bag"].whole(), plan["vehicle"]);
    if (now != plan) return "卸货清单已变化，请重新拖动。";
    if (!now["error"].text().empty()) return now["error"];
    return state.move_item(uid, now["inventory"], now["cell"].cell(), state.item(uid)["rotated"].flag());
}

std::string pack(DayCycle& cycle, const Value& stack) {
    GameState& state = cycle.state;
    const Int uid = stack["uid"].whole();
    const Value item = state.item(uid);
    if (active(state)) return LEFT_HOME;
    if (!Vehicles::is_option(state, TRUCK)) return "还没有大货车。";
    if (item.is_nothing() || !StorageRules::shop_accessible(state, uid) ||
        ShopQuickActions::is_protected(item) || !item["inner"].text().empty())
        return "请选择店内或储物箱里未留用的单件货物。";
    const Int units = item["quantity"].whole();
    return ShopQuickActions::move_units(state, uid, Vehicles::cargo_id(TRUCK), units) > 0
               ? ""
               : "货箱已满，货物仍在原处。";
}

std::string unload(DayCycle& cycle, const Value& /*nothing*/) {
    if (active(cycle.state)) return "回家后再卸货。";
    return Vehicles::unload_cargo(cycle.state, TRUCK, true).error;
}

Int repair_steps(const GameState& state) {
    return (100 - data(state).get("condition", 100) + REPAIR_STEP - 1) / REPAIR_STEP;
}

std::string repair(DayCycle& cycle, const Value& /*nothing*/) {
    GameState& state = cycle.state;
    if (active(state)) return "回家后再修车。";
    Int needed = repair_steps(state);
    if (needed == 0) return "货车完好，不用维修。";
    const Int price = needed * CASH_A_STEP;
    std::vector<Int> scrap;  // in the order of the table
    Int at_hand = 0;
    for (const auto& [uid, item] : state.items().dict()) {
        if (item["kind"] == "scrap" && StorageRules::shop_accessible(state, uid.whole()) &&
            !ShopQuickActions::is_protected(item)) {
            scrap.push_back(uid.whole());
            at_hand += item["quantity"].whole();
        }
    }
    if (at_hand < needed || state.cash < price)
        return format_text("修到100需要%d零件＋%d现金。", needed, price);
    for (Int uid : scrap) {
        const Int units = std::min(needed, state.item(uid)["quantity"].whole());
        if (units > 0) ShopQuickActions::take(state, uid, units);
        needed -= units;
    }
    state.cash -= price;
    edit_data(state)["condition"] = 100;
    return "";
}

}  // namespace FreightTrade
