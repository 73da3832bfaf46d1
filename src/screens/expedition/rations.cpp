#include "screens/expedition/rations.h"

#include <algorithm>

#include "base/text.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/hunting/hunting.h"
#include "rules/items/food_nutrition.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/trips/carried.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/kit/smooth_scroll.h"

static void eat(ExplorationPanel& panel, Int food) {
    if (panel.is_playing()) return;
    const std::string refusal = panel.game.act("eat", food);
    Rations::open(panel);
    if (!refusal.empty()) panel.card()->find_below<Label>("MapFoodStatus")->set_text(refusal);
}

static bool keeps_food(const GameState& state, const std::vector<std::string>& carried) {
    return std::ranges::any_of(carried, [&](const std::string& grid) {
        return std::ranges::any_of(state.contents(grid), [](const Value& item) {
            return StorageRules::is_kept(item) && FoodNutrition::is_meal(item["kind"]);
        });
    });
}

void Rations::open(ExplorationPanel& panel) {
    constexpr float LIST_HEIGHT = 260;
    if (panel.is_playing()) return;
    const Survival& player = panel.game.cycle.survival();
    const GameState& state = panel.game.state;
    const std::string& vehicle = panel.departure_vehicle;
    const std::vector<std::string> carried = Carried::inventories(state, panel.bag_uid, vehicle);

    Column& rows = panel.open_card({.title = "随身口粮", .name = "RationsCard", .height = 460}).column();
    LocationCard::text(rows,
                       format_text("体力 %d / 100 · 今日已食用 %d / %d份", player.stamina, player.meals_eaten,
                                   Survival::DAILY_MEAL_LIMIT),
                       16, "MapFoodStatus");
    auto& list = rows.add<SmoothScroll>();
    list.set_least_size({0, LIST_HEIGHT});
    list.down = Fit::expand();
    auto& foods = list.add<Column>(8.f);
    for (const Value& item : Carried::goods(state, panel.bag_uid, vehicle)) {
        const std::string& kind = item["kind"];
        if (!FoodNutrition::is_meal(kind)) continue;
        const Int uid = item["uid"].whole();
        const std::string refusal = player.meal_obstacle(state, uid, carried);
        const std::string text =
            format_text("%s · 恢复%d体力\n%s", ItemCatalog::name_of(kind), Survival::stamina_gain(item),
                        refusal.empty() ? Carried::inventory_name(state, item["inventory"]) : refusal);
        auto& food = LocationCard::action(foods, text, format_text("EatFood_%d", uid),
                                          [&panel, uid] { eat(panel, uid); });
        food.set_enabled(refusal.empty(), refusal);
    }
    if (foods.children().empty()) {
        std::string text = keeps_food(state, carried)
                               ? "带着的食物已留用，在店里取消留用才能吃。可就地采购食物，或回家休息。"
                               : "随身背包和载具里没有可食用的口粮。可就地采购食物，或回家休息。";
        if (player.meals_eaten >= Survival::DAILY_MEAL_LIMIT) text += "\n" + player.meal_hint();
        LocationCard::text(foods, text, 17);
    }
    const bool is_in_room = panel.find_below<Control>("ExplorationRouteView");
    const char* const back = is_in_room                            ? "返回地点"
                             : Hunting::at_woods(panel.game.cycle) ? "返回猎场"
                                                                   : "返回大地图";
    LocationCard::action(rows, back, "MapFoodBack", [&panel] { panel.close_card(); });
}
