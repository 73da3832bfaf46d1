// The workshop, until it opens: nothing is cooked, brewed, built or mended, and whoever tries learns why.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"
#include "rules/items/item_catalog.h"

class GameState;

// The stoves' work by night.
class Cooking {
public:
    explicit Cooking(GameState& /*state*/) {}
    Int last_day = 0;
    Settlement settle_day(Int day) {
        last_day = day;
        return {};
    }
    static bool is_recipe(const std::string& /*recipe*/) { return true; }
};

namespace MaterialProcessing {

inline Dict preview(const GameState& /*state*/, Int uid, const std::string& recipe, Int count) {
    return {{"uid", uid}, {"recipe", recipe}, {"count", count}, {"error", "请选择加工台和配方。"}};
}
inline std::string apply(GameState& state, Int uid, const std::string& recipe, Int count) {
    return preview(state, uid, recipe, count)["error"];
}

}  // namespace MaterialProcessing

namespace KitchenProduction {

inline Dict preview(const GameState& /*state*/, Int uid, const std::string& recipe, Int count = 1) {
    return {{"uid", uid}, {"recipe", recipe}, {"count", count}, {"error", "请选择炉灶和食谱。"}};
}
inline std::string apply(GameState& state, Int uid, const std::string& recipe) {
    return preview(state, uid, recipe)["error"];
}
inline std::string quick_add(GameState& state, Int uid, const std::string& recipe) {
    return preview(state, uid, recipe)["error"];
}

}  // namespace KitchenProduction

namespace Blueprints {

// What every new shop knows how to build.
inline constexpr std::string_view COMMON[] = {
    "repair_bench", "crate",  "workbench",    "processing_bench", "buy_sign",     "stove",       "wood_club",
    "wood_spear",   "sickle", "boning_knife", "wood_bow",         "plank_shield", "padded_coat", "arrow"};

inline bool is_recipe(const Value& recipe) { return recipe.is_text(); }
inline std::string name(const std::string& recipe) { return ItemCatalog::get_definition(recipe).name; }
inline Int level(const std::string& /*recipe*/) { return 1; }  // to 3
inline std::string learn(GameState& /*state*/, Int /*uid*/) { return "这不是可学习的图纸。"; }
inline std::string quick_add(GameState& /*state*/, Int /*uid*/, const std::string& /*recipe*/) {
    return "请先选择可用工作台与已学图纸。";
}
inline std::string apply(GameState& state, Int uid, const std::string& recipe) {
    return quick_add(state, uid, recipe);
}

}  // namespace Blueprints

namespace Brewing {

inline std::string quick_add(GameState& /*state*/, Int /*uid*/, const std::string& /*recipe*/) {
    return "请先放置酿造台。";
}
inline std::string start(GameState& state, Int uid, const std::string& recipe) {
    return quick_add(state, uid, recipe);
}
inline std::string collect(GameState& /*state*/, Int /*uid*/) { return "还没有酿好的酒。"; }
inline std::string recipe_name(const std::string& recipe) { return recipe; }
inline std::string validation(const Value& /*item*/, Int /*day*/) { return ""; }

}  // namespace Brewing

namespace BoilerProduction {

inline std::string quick_add(GameState& /*state*/, Int /*uid*/, const std::string& /*recipe*/) {
    return "请先放置锅炉。";
}
inline std::string apply(GameState& state, Int uid, const std::string& recipe) {
    return quick_add(state, uid, recipe);
}

}  // namespace BoilerProduction

namespace BatchBottling {

inline ActionReport apply(GameState& /*state*/, const Value& /*expected*/) {
    return {.error = "水量或容器已变化，请重新查看装瓶计划。"};
}

}  // namespace BatchBottling

namespace FacilityRecycling {

inline ActionReport apply(GameState& /*state*/, const Value& /*expected*/) {
    return {.error = "设施状态已变化，请重新确认。"};
}

}  // namespace FacilityRecycling
