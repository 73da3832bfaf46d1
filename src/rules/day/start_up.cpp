#include "rules/day/start_up.h"

#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration.h"
#include "rules/facilities/material_processing.h"
#include "rules/livestock/livestock.h"

namespace {

void grow_grid(GameState& state, const KeyView& inventory, Cell least) {
    const Cell size = state.inventories[inventory]["size"].cell();
    const Cell grown{std::max(size.x, least.x), std::max(size.y, least.y)};
    if (grown != size) state.inventories.edit(inventory)["size"] = grown;
}

void grow_facilities(GameState& state) {
    static const std::pair<const char*, Cell> LEAST[] = {
        {"stove", {6, 1}}, {"workbench", {6, 1}}, {"cage", {5, 5}}, {"soil", {4, 4}}};
    const Dict grids = state.inventories;
    for (const auto& [id, grid] : grids.dict()) {
        for (const auto& [kind, least] : LEAST) {
            if (grid["kind"] == kind) grow_grid(state, id, least);
        }
    }
}

// What was found outside is known by its mark, and nowadays by a list, too.
void list_finds(GameState& state, Dict& outing) {
    List finds = outing["loot_uids"];
    const Int listed = finds.size();
    for (const auto& [uid, item] : state.items().dict()) {
        if (item["state"].has("loot_day") && !finds.contains(uid)) finds.push(uid);
    }
    if (finds.size() > listed) outing.set("loot_uids", finds);
}

// Some of them had to move home.
void forget_finds(const Value& brought_home, Dict& outing) {
    List finds;
    for (const Value& uid : outing["loot_uids"].list())
        if (!brought_home.contains(uid)) finds.push(uid);
    if (finds.size() < outing["loot_uids"].size()) outing.set("loot_uids", finds);
}

Int put_on_floor(GameState& state, const std::string& kind, const Dict& properties = {}) {
    const Cell cell = state.first_space(kind, "shop", false, 0, properties);
    return cell == GameState::NO_CELL ? 0 : state.add_item(kind, "shop", cell, 1, properties);
}

// The mark of what has been given lies in the shop's record.
void give_once(GameState& state, const KeyView& mark, const std::function<bool()>& give) {
    if (!state.inventories["shop"][mark].flag() && give()) state.inventories.edit("shop")[mark] = true;
}

void give_sickle(GameState& state) {
    const Dict items = state.items();
    for (const auto& [uid, item] : items.dict()) {
        if (item["kind"] != "soil" || item["state"]["tool_kit_received"].flag()) continue;
        if (state.first_of("sickle") > 0 || put_on_floor(state, "sickle") > 0)
            state.edit_item(uid.whole())["state"]["tool_kit_received"] = true;
        return;
    }
}

bool give_stove(GameState& state) {
    return state.first_of("stove") > 0 ||
           put_on_floor(state, "stove", Dict{{"tank_ml", 1000}, {"burn_units", 3}}) > 0;
}

bool give_chickens(GameState& state) {
    const Int coop = put_on_floor(state, "coop");
    if (coop == 0) return false;
    const Dict hen{{"age", 3}, {"sex", "female"}, {"weight_g", 1800}, {"breeding", false}};
    const Dict cock{{"age", 3}, {"sex", "male"}, {"weight_g", 2200}, {"breeding", false}};
    state.add_item("chicken", state.inner_id(coop), Cell(0, 0), 1, hen);
    state.add_item("chicken", state.inner_id(coop), Cell(2, 0), 1, cock);
    return true;
}

// The player reads why something can't be handed over yet.
void try_out_the_workshop(DayCycle& cycle) {
    for (const auto grant : {MaterialProcessing::grant_test_kit, MaterialProcessing::grant_broken_guns}) {
        const std::string refusal = grant(cycle.state);
        if (!refusal.empty() && !cycle.morning_report.contains(refusal)) cycle.morning_report.push(refusal);
    }
}

void weigh_animals(GameState& state) {
    const Dict items = state.items();
    for (const auto& [uid, item] : items.dict()) {
        if (Livestock::is_animal(item["kind"]) && !item["state"].has("weight_g"))
            state.edit_item(uid.whole())["state"]["weight_g"] = Livestock::weight(item);
    }
}

}  // namespace

std::string StartUp::bring_up_to_date(DayCycle& cycle) {
    GameState& state = cycle.state;
    const bool is_old = !state.inventories["shop"].has("opening");
    grow_grid(state, "shop", {10, 10});
    std::string refusal;
    if (is_old) {
        refusal = state.enable_individual_items();
        list_finds(state, cycle.exploration().record);
    }
    const bool gets_tools = is_old && refusal.empty();
    if (gets_tools) {
        give_sickle(state);
        give_once(state, "cooking_kit_received", [&] { return give_stove(state); });
    }
    grow_facilities(state);
    if (gets_tools) {
        weigh_animals(state);
        give_once(state, "butcher_kit_received", [&] { return put_on_floor(state, "boning_knife") > 0; });
        give_once(state, "chicken_kit_received", [&] { return give_chickens(state); });
    }
    if (refusal.empty()) refusal = state.migrate_animal_sizes();
    forget_finds(state.side_values["animal_migration_home_uids"], cycle.exploration().record);
    if (is_old && refusal.empty()) {
        give_once(state, "vertical_expansion_preview_v1", [&] {
            grow_grid(state, "shop", {10, 16});
            return true;
        });
        try_out_the_workshop(cycle);
    }
    return refusal;
}
