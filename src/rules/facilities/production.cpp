/*
 * Gives windows one way to ask any station, and gives the stations the parts that their plans
 * share. A preview is sent by the kind of the station to that station's own function, which starts
 * from an empty plan, notes the station in it and closes it with an answer. Requirements are
 * scaled by the number of batches and matched against what lies inside the station. The state is
 * only read here.
 */
#include "rules/facilities/production.h"

#include <algorithm>

#include "rules/facilities/blueprints.h"
#include "rules/facilities/boiler_production.h"
#include "rules/facilities/kitchen_production.h"
#include "rules/facilities/material_processing.h"
#include "rules/items/game_state.h"
#include "rules/items/storage_rules.h"

namespace Production {

namespace {

struct Station {
    std::string_view kind;
    Dict (*preview)(const GameState& state, Int station, const std::string& recipe, Int count);
};
// The functions of the workbench and the boiler are called without a count, so the wrappers drop
// it. A new kind of station needs an entry here to be previewed.
constexpr Station STATIONS[] = {
    {"workbench", [](const GameState& state, Int uid, const std::string& recipe,
                     Int) { return Blueprints::preview(state, uid, recipe); }},
    {"processing_bench", MaterialProcessing::preview},
    {"boiler", [](const GameState& state, Int uid, const std::string& recipe,
                  Int) { return BoilerProduction::preview(state, uid, recipe); }},
    {"stove", KitchenProduction::preview},
};

}  // namespace

// Leaves out recipes with something in `made_at`, and at the workbench also those that are neither
// free nor learned. The pointers lead into the recipe list itself, not to copies.
std::vector<const StationRecipe*> offered(const GameState& state, const std::string& station) {
    const List learned = station == "workbench" ? Blueprints::learned(state) : List();
    std::vector<const StationRecipe*> recipes;
    for (const StationRecipe& recipe : StationRecipes::of(station)) {
        const bool to_learn = station == "workbench" && recipe.free == 0 && !learned.contains(recipe.id);
        if (recipe.made_at.empty() && !to_learn) recipes.push_back(&recipe);
    }
    return recipes;
}

Int batch_limit(const Value& station) {
    return station["kind"] == "processing_bench" ? MaterialProcessing::batch_limit(station) : 1;
}

Dict preview(const GameState& state, Int uid, const std::string& recipe, Int count) {
    const Station* station = std::ranges::find(STATIONS, state.item(uid)["kind"].text(), &Station::kind);
    // Also reached with a valid item that is no station. The plan then keeps its empty
    // requirements and stock.
    if (station == std::end(STATIONS)) return answer(plan(uid, recipe, count), "请选择加工台和配方。");
    return station->preview(state, uid, recipe, count);
}

// All keys that a window reads in a refusal are there from the start, with empty values. The
// snapshot of the station is added by note_station.
Dict plan(Int station, const std::string& recipe, Int count) {
    return {{"uid", station}, {"recipe", recipe},       {"count", count},  {"error", ""},
            {"reason", ""},   {"requirements", Dict()}, {"stock", Dict()}, {"materials", List()}};
}

// Closes a plan, whether it failed or not: an empty error means that it can be carried out. Both
// fields are overwritten, so no reason is left from an earlier answer.
Dict answer(Dict plan, const std::string& error, const char* reason) {
    plan.set("error", error);
    plan.set("reason", reason);
    return plan;
}

// Needs the plan's `uid` to be set, as it looks up the station by it.
void note_station(Dict& plan, const GameState& state) {
    const Value& station = state.item(plan["uid"].whole());
    plan.set("bench", station);
    plan.set("contents", List(state.contents(station["inner"])));
    plan.set("size", state.inventories[station["inner"]]["size"]);
}

bool is_at_work(const GameState& state, Int uid, const char* kind) {
    const Value& station = state.item(uid);
    return station["kind"] == kind && station["inventory"] == "shop" && !StorageRules::is_kept(station);
}

// An input of 2 units needs 6 for three batches.
Dict requirements(const StationRecipe& recipe, Int count) {
    Dict needed;
    for (const auto& [kind, units] : recipe.inputs.dict()) needed.set(kind, product(units.whole(), count));
    return needed;
}

// Looks only inside the station, not in the rest of the shop. The station's own state goes along
// to the search, as does the recipe's demand for fish.
Supplies supplies(const GameState& state, Int uid, const StationRecipe& recipe, Int count) {
    const Value& station = state.item(uid);
    return find_supplies(state.contents(station["inner"]), requirements(recipe, count), station["state"],
                         recipe.fish_only);
}

}  // namespace Production
