#include "rules/facilities/station_actions.h"

#include "rules/day/day_cycle.h"
#include "rules/facilities/blueprints.h"
#include "rules/facilities/boiler_production.h"
#include "rules/facilities/brewing.h"
#include "rules/facilities/kitchen_production.h"
#include "rules/facilities/material_processing.h"
#include "rules/facilities/repair.h"
#include "rules/livestock/night_supply.h"
#include "rules/trade/trading.h"

namespace {

constexpr const char* STATION_CHANGED = "台内材料或配方已变化，请重新查看后确认。";

bool names_a_run(const Value& expected) {
    return expected["uid"].is_whole() && expected["recipe"].is_text() && expected["count"].is_whole();
}

using Operation = std::string (*)(GameState& state, Int uid, const std::string& recipe);
struct Action {
    std::string_view name;
    Operation operate;
};
constexpr Action BLUEPRINTS[] = {
    {"learn", [](GameState& state, Int uid, const std::string&) { return Blueprints::learn(state, uid); }},
    {"fill", Blueprints::quick_add},
    {"craft", Blueprints::apply},
    {"brew_fill", Brewing::quick_add},
    {"brew_start", Brewing::start},
    {"brew_collect",
     [](GameState& state, Int uid, const std::string&) { return Brewing::collect(state, uid); }},
    {"boiler_fill", BoilerProduction::quick_add},
    {"boil", BoilerProduction::apply},
};

std::string fill_processing_bench(DayCycle& copy, Int uid, const std::string& recipe, Int count) {
    const Dict plan = MaterialProcessing::preview(copy.state, uid, recipe, count);
    // A bench of too low a level may be filled all the same.
    if (plan["requirements"].empty()) return plan["error"];
    return copy.repair().fill_materials(copy.state.inner_id(uid), plan["requirements"], plan["stock"]);
}

}  // namespace

namespace StationActions {

std::string repair_weapon(DayCycle& cycle, SaveStore& store, Int uid, const Value& expected) {
    if (cycle.is_away()) return DayCycle::AWAY;
    if (cycle.repair().preview(uid) != expected) return "维修物品或材料已变化，请重新查看后确认。";
    return cycle.act(store, [&](DayCycle& copy) { return copy.repair().repair(uid); });
}

std::string process_materials(DayCycle& cycle, SaveStore& store, const Value& expected) {
    if (cycle.is_away() || cycle.phase == "open") return "请在清晨或关店后回到店内加工。";
    if (!names_a_run(expected)) return "请先选择加工配方。";
    const Int uid = expected["uid"].whole(), count = expected["count"].whole();
    const std::string& recipe = expected["recipe"];
    if (MaterialProcessing::preview(cycle.state, uid, recipe, count) != expected) return STATION_CHANGED;
    if (std::string refusal = expected["error"]; !refusal.empty()) return refusal;
    return cycle.act(
        store, [&](DayCycle& copy) { return MaterialProcessing::apply(copy.state, uid, recipe, count); });
}

std::string cook_selected_recipe(DayCycle& cycle, SaveStore& store, const Value& expected) {
    if (cycle.is_away() || !cycle.trading.basket.empty()) return "请回到店内并结束当前预选交易后加工。";
    if (!names_a_run(expected)) return "请先选择加工配方。";
    const Int uid = expected["uid"].whole();
    const std::string& recipe = expected["recipe"];
    if (KitchenProduction::preview(cycle.state, uid, recipe, expected["count"].whole()) != expected)
        return STATION_CHANGED;
    if (std::string refusal = expected["error"]; !refusal.empty()) return refusal;
    return cycle.act(store,
                     [&](DayCycle& copy) { return KitchenProduction::apply(copy.state, uid, recipe); });
}

std::string quick_add_repair_materials(DayCycle& cycle, SaveStore& store, Int uid) {
    if (cycle.is_away()) return DayCycle::AWAY;
    if (!cycle.trading.basket.empty()) return Trading::LAID_OUT;
    return cycle.act(store, [&](DayCycle& copy) { return copy.repair().quick_add(uid); });
}

std::string quick_add_processing_materials(DayCycle& cycle, SaveStore& store, Int uid,
                                           const std::string& recipe, Int count) {
    if (cycle.is_away() || cycle.phase == "open") return "请在清晨或关店后回到店内补料。";
    return cycle.act(store, [&](DayCycle& copy) { return fill_processing_bench(copy, uid, recipe, count); });
}

std::string quick_add_kitchen_materials(DayCycle& cycle, SaveStore& store, Int uid,
                                        const std::string& recipe) {
    if (cycle.is_away() || !cycle.trading.basket.empty()) return "请回到店内并结束当前预选交易后补料。";
    return cycle.act(store,
                     [&](DayCycle& copy) { return KitchenProduction::quick_add(copy.state, uid, recipe); });
}

std::string blueprint_action(DayCycle& cycle, SaveStore& store, const std::string& name, Int uid,
                             const std::string& recipe) {
    if (cycle.is_away()) return DayCycle::HOME_FIRST;
    if (!cycle.trading.basket.empty()) return "柜台还有选好的货，成交或取消后再继续吧。";
    auto action = std::ranges::find(BLUEPRINTS, name, &Action::name);
    if (action == std::end(BLUEPRINTS)) return "未知图纸操作。";
    return cycle.act(store, [&](DayCycle& copy) { return action->operate(copy.state, uid, recipe); });
}

std::string quick_add(DayCycle& cycle, SaveStore& store, Int station, const std::string& recipe, Int count) {
    const std::string& kind = cycle.state.item(station)["kind"];
    if (kind == "workbench") return blueprint_action(cycle, store, "fill", station, recipe);
    if (kind == "boiler") return blueprint_action(cycle, store, "boiler_fill", station, recipe);
    if (kind == "stove") return quick_add_kitchen_materials(cycle, store, station, recipe);
    return quick_add_processing_materials(cycle, store, station, recipe, count);
}

std::string produce(DayCycle& cycle, SaveStore& store, const Value& plan) {
    const Int station = plan["uid"].whole();
    const std::string& kind = cycle.state.item(station)["kind"];
    if (kind == "workbench") return blueprint_action(cycle, store, "craft", station, plan["recipe"]);
    if (kind == "boiler") return blueprint_action(cycle, store, "boil", station, plan["recipe"]);
    return kind == "stove" ? cook_selected_recipe(cycle, store, plan) : process_materials(cycle, store, plan);
}

std::string configure_night_supply(DayCycle& cycle, SaveStore& store, Int uid, bool enabled, Int priority) {
    if (cycle.is_away() || cycle.phase == "open") return "请在店内清晨或关店后安排补料。";
    if (NightSupply::default_priority(cycle.state.item(uid)["kind"]) == 0 || priority < 0 || priority > 99)
        return "请选择有效设施和 0～99 的优先级。";
    return cycle.act(store, [&](DayCycle& copy) {
        Edit state = copy.state.edit_item(uid)["state"];
        state["auto_supply"] = enabled;
        state["supply_priority"] = priority;
        return "";
    });
}

}  // namespace StationActions
