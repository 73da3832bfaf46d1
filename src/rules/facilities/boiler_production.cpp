/*
 * Boils water at once: preview plans the work and rehearses it on a copy of the state, and apply
 * repeats that plan on the real one if the preview gave no error. Both run the same execute, so a
 * lack of room for the output comes up before anything real is used.
 */
#include "rules/facilities/boiler_production.h"

#include "rules/facilities/blueprints.h"
#include "rules/facilities/output_storage.h"
#include "rules/facilities/production.h"
#include "rules/items/game_state.h"

namespace BoilerProduction {

// Looks the recipe up again without a check, so the plan has to be one that preview let through.
static std::string execute(GameState& state, const Value& plan) {
    const StationRecipe& recipe = *StationRecipes::find("boiler", plan["recipe"]);
    use_supplies(state, plan["materials"]);
    return OutputStorage::place(state, recipe.output, recipe.quantity);
}

Dict preview(const GameState& state, Int boiler, const std::string& id) {
    using Production::answer;
    Dict plan = Production::plan(boiler, id);
    const StationRecipe* recipe = StationRecipes::find("boiler", id);
    if (!recipe || !Production::is_at_work(state, boiler, "boiler")) return answer(plan, "请选择店内锅炉。");
    const Supplies found = Production::supplies(state, boiler, *recipe);
    plan.set("requirements", recipe->inputs);
    plan.set("stock", found.stock);
    plan.set("materials", found.materials);
    if (!found.enough) return answer(plan, "需要两瓶满装原水（每瓶 1 升）和一份燃料。");
    // The materials leave first in execute, so the trial for room sees the shop as it will be
    // then.
    GameState copy = state;
    return answer(plan, execute(copy, plan));
}

std::string apply(GameState& state, Int boiler, const std::string& id) {
    const Dict plan = preview(state, boiler, id);
    return plan["error"] == "" ? execute(state, plan) : plan["error"].text();
}

std::string quick_add(GameState& state, Int boiler, const std::string& id) {
    const StationRecipe* recipe = StationRecipes::find("boiler", id);
    if (!recipe || !Production::is_at_work(state, boiler, "boiler")) return "请先放置锅炉。";
    return Blueprints::fill(state, boiler, recipe->inputs);
}

}  // namespace BoilerProduction
