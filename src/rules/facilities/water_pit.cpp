/*
 * Gathers rain in barrels morning by morning, fills vessels from them and refits them to higher
 * levels. A barrel's state holds its water, the day it last gathered and its level, and the level
 * decides capacity, daily gain and the materials for the next refit. Taking water and refitting
 * return the reason for a refusal, or an empty text when done.
 */
#include "rules/facilities/water_pit.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/menu/opening_profiles.h"

namespace WaterPit {

namespace {

struct Level {
    Int capacity_ml, daily_ml;
};
constexpr Level LEVELS[] = {{6000, 1000}, {8000, 1500}, {12000, 2000}};
constexpr Int DAILY_BY_PROFESSION = 2000;  // at least

// Levels count from 1 and the rows from 0, so the level has to lie between 1 and 3. A further
// level needs a row here and its materials below.
const Level& level(const Value& barrel) {
    return LEVELS[static_cast<std::size_t>(FacilityUpgrade::level(barrel) - 1)];
}

}  // namespace

bool stands_in_shop(const Value& item) { return item["kind"] == "water_pit" && item["inventory"] == "shop"; }

Int held(const Value& barrel) { return barrel["state"]["water_ml"].whole(); }
Int capacity(const Value& barrel) { return level(barrel).capacity_ml; }

bool lives_by_water(const GameState& state) {
    return is_one_of(OpeningProfiles::identity(state), {"farmer", "water"});
}

// The profession sets a floor and isn't added on top: a farmer's first barrel gathers 2000 ml
// instead of 1000, while the third gathers 2000 for anyone.
Int daily(const GameState& state, const Value& barrel) {
    return std::max(level(barrel).daily_ml, lives_by_water(state) ? DAILY_BY_PROFESSION : 0);
}

void morning(GameState& state) {
    for (const Value& barrel : state.contents("shop")) {
        const Value& held = barrel["state"];
        // The noted day keeps a second call on the same day from adding water. A barrel without a
        // noted day counts as served today and is passed over.
        if (barrel["kind"] != "water_pit" || held.get("water_day", state.day) >= state.day) continue;
        Edit filled = state.edit_item(barrel["uid"].whole())["state"];
        // What goes beyond the capacity is lost: 5500 ml in a first-level barrel become 6000, not
        // 6500. The gain is for one day, however many have passed since the last.
        filled["water_ml"] = std::min(capacity(barrel), held["water_ml"].whole() + daily(state, barrel));
        filled["water_day"] = state.day;
    }
}

std::string error(const GameState& state, Int barrel, Int vessel) {
    const Value &source = state.item(barrel), &target = state.item(vessel);
    if (barrel == vessel || source.is_nothing() || target.is_nothing()) return "集水桶或瓶子已经挪走了。";
    if (!stands_in_shop(source) || !LivingResources::vessel(target)) return "拿个瓶子或水桶来装水吧。";
    if (StorageRules::is_kept(source) || StorageRules::is_kept(target)) return "先取消留用，再来取水吧。";
    if (!is_one_of(state.inventory_kind(target["inventory"]), {"shop", "bag", "crate"}))
        return "先把容器取出来吧。";
    if (held(source) <= 0) return "今天的水取完了，明早再来吧。";
    const Int volume = LivingResources::volume(target);
    if (volume >= LivingResources::capacity(target)) return "瓶子已经满了。";
    // Rain would spoil clean water, so a vessel that is partly filled is topped up only if its
    // water is dirty already. An empty one will do in any case.
    if (volume > 0 && !LivingResources::dirty(target)) return "这瓶是干净水，换个空瓶来装吧。";
    return "";
}

std::string take(GameState& state, Int barrel, Int vessel) {
    if (std::string refusal = error(state, barrel, vessel); !refusal.empty()) return refusal;
    const Int rain = held(state.item(barrel));
    const Int volume = LivingResources::volume(state.item(vessel));
    const Int ml = std::min(rain, LivingResources::capacity(state.item(vessel)) - volume);
    // The vessel is marked as holding dirty water before either amount is written, so that a
    // refusal here ends the action with no water moved. With 1500 ml in the barrel and 400 in a
    // vessel of 1000, 600 are poured and 900 stay.
    if (std::string refusal = LivingResources::mark_water(state, vessel, true); !refusal.empty())
        return refusal;
    LivingResources::set_volume(state.edit_item(vessel), volume + ml);
    state.edit_item(barrel)["state"]["water_ml"] = rain - ml;
    state.changed();
    return "";
}

// The empty list is how upgrade learns that there is no further level.
Dict materials(const Value& barrel) {
    switch (FacilityUpgrade::level(barrel)) {
        case 1:
            return {{"wood", 4}, {"scrap", 4}, {"wire", 2}};
        case 2:
            return {{"wood", 6}, {"scrap", 6}, {"metal_ingot", 2}};
        default:
            return {};
    }
}

std::string upgrade(GameState& state, Int uid) {
    const Value barrel = state.item(uid);
    if (barrel["kind"] != "water_pit") return "集水桶已经挪走了。";
    if (!stands_in_shop(barrel) || StorageRules::is_kept(barrel))
        return "先把集水桶放回店里，取消留用再改装吧。";
    const Dict needed = materials(barrel);
    if (needed.empty()) return "已经改装到最高级了。";
    // Spending is the last step that can refuse, so the level rises only once the materials are
    // paid. The water in the barrel stays as it is.
    if (!FacilityUpgrade::spend(state, needed)) return "改装材料还没备齐。";
    state.edit_item(uid)["state"]["facility_level"] = FacilityUpgrade::level(barrel) + 1;
    state.changed();
    return "";
}

}  // namespace WaterPit
