// What a trough is given, and the buttons of the shop of plain lists, which take it from the stock
// themselves.
#include <algorithm>

#include "base/text.h"
#include "rules/facilities/tool_actions.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/crops.h"
#include "rules/livestock/farming.h"

// The one kind here that can be used in part: what is left of it is kept in fertility_units.
static constexpr const char* CONCENTRATED = "concentrated_fertilizer";

// What one unit gives; 0 for what is no fertilizer.
static Int fertility_of(const std::string& kind) { return ItemCatalog::get_definition(kind).fertility; }

bool Farming::is_fertilizer(const std::string& kind) { return fertility_of(kind) > 0; }

// Every check comes before the first change, so a refusal leaves both the fertilizer and the
// trough as they were.
std::string Farming::apply_fertilizer(GameState& state, Int fertilizer, Int soil) {
    const Value given = state.item(fertilizer), trough = state.item(soil);
    if (given.is_nothing() || trough.is_nothing()) return "找不到肥料或土槽。";
    if (StorageRules::is_factory(state.inventory_kind(given["inventory"]))) return "远程肥料请先调度回店。";
    const bool is_concentrated = given["kind"] == CONCENTRATED;
    const Int most = fertility_of(given["kind"]);
    const Int points = is_concentrated ? given["state"]["fertility_units"].whole() : most;
    // Concentrate with 0 points is let through here, so that it gets the message about its
    // remaining amount below and not the one about a wrong item.
    if (trough["kind"] != "soil" || (points == 0 && !is_concentrated) || StorageRules::is_kept(given))
        return "这里放未留用的肥料。";
    const Int fertility = trough["state"]["fertility"].whole(), room = FULL_FERTILITY - fertility;
    if (room <= 0) return "土壤肥力充足。";
    // The points belong to the item as a whole, so a stack of several can't be accounted for and
    // is refused.
    if (is_concentrated && (points < 1 || points > most || given["quantity"] != 1))
        return "这份肥料的余量不对，先检查一下。";

    state.edit_item(soil)["state"]["fertility"] = fertility + std::min(room, points);
    // With room for 20, concentrate of 50 points gives 20 and keeps 30. A plain fertilizer of 30
    // is used up and 10 are lost, and so is concentrate that fits exactly, which leaves no empty
    // item behind.
    if (is_concentrated && points > room) {
        state.edit_item(fertilizer)["state"]["fertility_units"] = points - room;
    } else {
        state.use_up(fertilizer);
    }
    state.changed();
    return "";
}

// The shop of plain lists

// Whatever isn't kept, but for what is far away or already in the pot.
static std::vector<Value> stock(const GameState& state, const std::string& kind) {
    std::vector<Value> found;
    for (const auto& [uid, item] : state.items().dict()) {
        const std::string& lies_in = state.inventory_kind(item["inventory"]);
        if (item["kind"] == kind && !StorageRules::is_kept(item) && !StorageRules::is_factory(lies_in) &&
            lies_in != "stove")
            found.push_back(item);
    }
    return found;
}

Int Farming::available(const std::string& kind) const {
    Int units = 0;
    for (const Value& item : stock(state, kind)) units += item["quantity"].whole();
    return units;
}

std::string Farming::plant(Int soil, Cell cell, const std::string& species) {
    const Crop* crop = Crops::find(species);
    if (state.item(soil)["kind"] != "soil" || !crop) return "请选择土槽和种子。";
    const std::string bed = state.inner_id(soil);
    // The cell is checked before a seed is looked for, so a bad place is reported even when there
    // are no seeds. ToolActions does the planting itself, and its answer is passed on.
    if (std::string refusal = state.placement_error("crop", bed, cell); !refusal.empty()) return refusal;
    const std::vector<Value> seeds = stock(state, crop->seed);
    if (seeds.empty()) return "没有可用种子，或种子已留用。";
    return ToolActions::plant(state, seeds.front()["uid"].whole(), bed, cell);
}

static bool take_water_unit(GameState& state) {
    // Individual items measure water in millilitres, so one unit is converted. Otherwise one unit
    // comes off the first stack.
    if (state.individual_items)
        return LivingResources::take_water(state, "water", Farming::ML_PER_WATER_UNIT);
    const std::vector<Value> bottles = stock(state, "water");
    if (bottles.empty()) return false;
    state.use_up(bottles.front()["uid"].whole());
    return true;
}

std::string Farming::water(Int soil) {
    const Value& trough = state.item(soil);
    if (trough["kind"] != "soil") return "找不到土槽。";
    // A whole unit has to fit; there is no partial filling. This must be asked before water is
    // taken, since nothing here gives it back.
    if (ToolActions::soil_water(trough) + ML_PER_WATER_UNIT > FacilityUpgrade::limit(trough, "soil_water"))
        return "水箱已满。";
    if (!take_water_unit(state)) return "需要 1 份未留用的净水。";
    state.edit_item(soil)["state"]["water"] += 1;
    state.changed();
    return "";
}

std::string Farming::fertilize(Int soil) {
    const Value& trough = state.item(soil);
    if (trough["kind"] != "soil") return "找不到土槽。";
    // Asked before the stock is searched, so full soil is reported as such even when there is no
    // fertilizer.
    if (trough["state"]["fertility"].whole() >= FULL_FERTILITY) return "土壤肥力充足。";
    // The order is the preference: concentrate is used only when neither of the others is in
    // stock. The first kind found decides, and if apply_fertilizer refuses it, the next kind isn't
    // tried.
    for (const char* kind : {"zombie_meat", "fertilizer", CONCENTRATED}) {
        const std::vector<Value> found = stock(state, kind);
        if (!found.empty()) return apply_fertilizer(state, found.front()["uid"].whole(), soil);
    }
    return "需要一份未留用的肥料。";
}

std::string Farming::report(Int soil) const {
    const Value& trough = state.item(soil);
    // The 100 is part of the text and isn't taken from FULL_FERTILITY, so a change to one has to
    // be made to the other.
    return format_text("水 %s · 肥力 %d / 100\n%s", LivingResources::liters(ToolActions::soil_water(trough)),
                       trough["state"]["fertility"], growth_status(soil));
}
