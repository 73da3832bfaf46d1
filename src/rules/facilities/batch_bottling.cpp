/*
 * Shares the water of one source among the vessels that can take it, in two steps. preview works
 * out the pours without touching the state, and apply works them out again and pours only if the
 * result equals the plan it was handed. Both therefore depend on the same state giving the same
 * plan, down to the order of the vessels.
 */
#include "rules/facilities/batch_bottling.h"

#include <algorithm>
#include <tuple>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/living_resources.h"
#include "rules/shop/shop_quick_actions.h"

namespace BatchBottling {

using LivingResources::capacity, LivingResources::dirty, LivingResources::liters, LivingResources::volume;

static Int room(const Value& vessel) { return capacity(vessel) - volume(vessel); }

// What is held in the hands may be poured from, but not filled.
static bool may_be_filled(const GameState& state, const Value& vessel, const Value& source,
                          bool storage_only = true) {
    // An empty vessel takes either kind of water, a partly filled one only its own. Stacks are
    // left out, since a pour is meant for a single vessel, and the source can't fill itself.
    return LivingResources::vessel(vessel) && vessel["uid"] != source["uid"] && vessel["quantity"] == 1 &&
           vessel["inventory"] != "hands" && room(vessel) > 0 &&
           (volume(vessel) == 0 || dirty(vessel) == dirty(source)) &&
           !ShopQuickActions::is_protected(vessel) &&
           ShopQuickActions::accessible(state, vessel["uid"].whole(), storage_only);
}

// Bottles that a purifier has emptied still stand in it.
static const char* why_none(const GameState& state, const Value& source) {
    // The same test with storage_only switched off: a vessel that passes only now is there but out
    // of reach for bottling, and the player is told to move it.
    const bool stands_beside =
        std::ranges::any_of(state.contents(source["inventory"]),
                            [&](const Value& vessel) { return may_be_filled(state, vessel, source, false); });
    return stands_beside ? "空瓶还在设备里，先拖到店内地面，再来装瓶。"
                         : "没有可装的空瓶或同水质容器；留用品和远程库存已排除。";
}

static std::vector<Value> vessels_for(const GameState& state, const Value& source) {
    std::vector<Value> vessels;
    for (const auto& [uid, item] : state.items().dict())
        if (may_be_filled(state, item, source)) vessels.push_back(item);
    // The room is negated to put the largest first. The uid settles ties, so that equal vessels
    // keep one order and apply finds the plan unchanged.
    std::ranges::sort(vessels, {},
                      [](const Value& vessel) { return std::tuple(-room(vessel), vessel["uid"].whole()); });
    return vessels;
}

Dict preview(const GameState& state, Int uid) {
    Dict plan{{"source", uid},  {"water_ml", 0},   {"remaining_ml", 0},
              {"dirty", false}, {"moves", List()}, {"error", ""}};
    auto refused = [&](const char* reason) {
        // What has been filled in so far stays in the plan beside the error.
        plan.set("error", reason);
        return plan;
    };
    const Value& source = state.item(uid);
    if (!LivingResources::vessel(source) || !ShopQuickActions::accessible(state, uid, false))
        return refused("请先把水源带回店内。");
    plan.set("source_inventory", source["inventory"]);
    if (ShopQuickActions::is_protected(source)) return refused("水源已留用，先取消留用再装瓶。");
    if (source["quantity"].whole() > 1) return refused("请先把成叠水瓶拆成单个。");
    if (volume(source) <= 0) return refused("水源已经空了。");

    Int left = volume(source);
    List moves;
    // With 1000 ml and rooms of 600, 500 and 300, the first vessel gets 600, the second 400, and
    // the third ends the loop because nothing is left. water_ml is then 1000 and remaining_ml 0.
    for (const Value& vessel : vessels_for(state, source)) {
        const Int ml = std::min(left, room(vessel)), before = volume(vessel);
        if (ml <= 0) break;
        moves.push(Dict{{"uid", vessel["uid"]},
                        {"inventory", vessel["inventory"]},
                        {"kind", vessel["kind"]},
                        {"ml", ml},
                        {"before", before},
                        {"after", before + ml}});
        left -= ml;
    }
    plan.set("dirty", dirty(source));
    plan.set("water_ml", volume(source) - left);
    plan.set("remaining_ml", left);
    plan.set("moves", moves);
    return moves.empty() ? refused(why_none(state, source)) : plan;
}

ActionReport apply(GameState& state, const Value& expected) {
    const Dict plan = preview(state, expected["source"].whole());
    // Any difference counts, be it a volume, a vessel or the order of moves, so nothing is poured
    // that the player has not seen. A refused plan that is sent back unchanged passes here and is
    // stopped by its own error below.
    if (plan != expected) return {.error = "水量或容器已变化，请重新查看装瓶计划。"};
    if (plan["error"] != "") return {.error = plan["error"]};
    for (const Value& move : plan["moves"].list()) {
        std::string refusal =
            LivingResources::pour(state, plan["source"].whole(), move["uid"].whole(), move["ml"].whole());
        if (!refusal.empty()) return {.error = refusal};
    }
    return {.message = format_text("已向%d个容器装入%s%s；水源剩余%s。", plan["moves"].size(),
                                   liters(plan["water_ml"].whole()), plan["dirty"].flag() ? "污水" : "净水",
                                   liters(plan["remaining_ml"].whole()))};
}

}  // namespace BatchBottling
