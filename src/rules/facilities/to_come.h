// The workshop, until it opens: nothing is cooked, brewed, built or mended, and whoever tries learns why.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"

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
