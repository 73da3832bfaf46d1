/*
 * Chooses the rod the player fishes with and tells whether one is at hand. In `equip` the move
 * into the bag comes before FishingRods::select, so a refusal leaves the earlier choice standing.
 * The entry check asks FishingReach what he can use at this moment, while the two trip checks
 * compare the grid a rod lies in with the list that Carried gives for a bag and vehicle passed in.
 */
#include "rules/fishing/fishing_loadout.h"

#include <algorithm>

#include "rules/day/day_cycle.h"
#include "rules/fishing/fishing_reach.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/items/item_catalog.h"
#include "rules/trips/carried.h"

namespace FishingLoadout {

static std::string put_into_bag(GameState& state, Int rod, const std::string& bag) {
    // A rod that already lies in this grid keeps its cell, so a full bag is no obstacle to
    // choosing it again.
    if (state.item(rod)["inventory"] == bag) return "";
    const auto [cell, rotated] = state.first_spot(state.item(rod)["kind"], bag, false, rod);
    return cell == GameState::NO_CELL ? "背包装不下这根鱼竿，请先腾出空间。"
                                      : state.move_item(rod, bag, cell, rotated);
}

std::string equip(GameState& state, Int rod, Int bag, bool keep_carried) {
    if (rod > 0) {
        if (!state.has_item(rod)) return "这根鱼竿已经不在库存中。";
        if (FishingRods::rod_id_for_kind(state.item(rod)["kind"]).empty()) return "请选择鱼竿。";
        if (!ItemCatalog::is_bag(state.item(bag))) return "请先准备一个随身背包。";
        // With keep_carried the rod stays where it lies, though the bag must still pass the check
        // above.
        std::string refusal = keep_carried ? "" : put_into_bag(state, rod, state.inner_id(bag));
        if (!refusal.empty()) return refusal;
    }
    FishingRods::select(state, rod);
    return "";
}

std::string entry_error(const DayCycle& shop) {
    const FishingReach reach(shop);
    if (FishingRods::accessible(reach, FishingRods::selected(shop.state))) return "";
    // Tells apart two refusals: a usable rod that merely isn't chosen, and no usable rod.
    const bool has_any = std::ranges::any_of(shop.state.items().dict(), [&](const auto& entry) {
        return FishingRods::accessible(reach, entry.key.whole());
    });
    return has_any ? "还没有装备随身鱼竿，请在装备里的「鱼竿」中选择。"
                   : "没带鱼竿，钓不了鱼。家里有就装进背包，没有就去老韩渔具铺买。";
}

static bool is_rod_among(const Value& item, const std::vector<std::string>& carried) {
    return !FishingRods::rod_id_for_kind(item["kind"]).empty() &&
           std::ranges::find(carried, item["inventory"].text()) != carried.end();
}

bool ready_for_trip(const GameState& state, Int bag, const std::string& vehicle) {
    return is_rod_among(state.item(FishingRods::selected(state)), Carried::inventories(state, bag, vehicle));
}

bool has_rod_along(const GameState& state, Int bag, const std::string& vehicle) {
    const std::vector<std::string> carried = Carried::inventories(state, bag, vehicle);
    return std::ranges::any_of(state.items().dict(),
                               [&](const auto& entry) { return is_rod_among(entry.value, carried); });
}

}  // namespace FishingLoadout
