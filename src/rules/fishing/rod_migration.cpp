// Rods of the first shops, which were marks in the profile, become things.
#include <algorithm>

#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration.h"
#include "rules/fishing/fishing_profile.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/fishing/rod_stats.h"
#include "rules/items/storage_rules.h"

namespace FishingRods {

bool is_old(const GameState& state) {
    const Value& profile = FishingProfile::record(state);
    return !profile.empty() && profile["rod_inventory_version"].whole() < 2;
}

// Gives the uid of the new item, or 0 when it fits nowhere. On an expedition the bag is the sole
// place tried; otherwise the places come from StorageRules, in its order, and the first that takes
// the item wins.
static Int put_somewhere(const DayCycle& shop, const std::string& kind) {
    GameState& state = shop.state;
    const bool is_out = shop.exploration().active();
    const std::vector<std::string> places =
        is_out ? std::vector{shop.exploration().bag_grid()} : StorageRules::destinations(state, kind);
    for (const std::string& place : places) {
        const auto [cell, rotated] = state.first_spot(kind, place);
        if (cell == GameState::NO_CELL) continue;
        if (const Int uid = state.add_item(kind, place, cell, 1, Dict(), rotated); uid > 0) return uid;
    }
    return 0;
}

static void fit(Edit rod, const Value& old, const std::string& id) {
    constexpr const char *PIECES[] = {"attachments", "secondary_attachments"},
                         *USES[] = {"_tackle_uses", "_tackle_uses_2"};
    for (const std::size_t slot : {0, 1}) {
        const Value& piece = old[std::string_view(PIECES[slot])][id];
        // Other pieces are passed over, and so is one that the rod already carries, so a piece
        // named in both places is fitted once.
        if ((piece != "cork" && piece != "sinker") || rod["fishing_tackle_slots"].contains(piece)) continue;
        const Int uses = old.get(id + USES[slot], 20);
        rod["fishing_tackle_slots"][slot] = piece;
        // A missing count stands for a fresh piece with 20 uses; a recorded 0 becomes 1 and 35
        // becomes 20, as a fitted piece has to have a cast left.
        rod["fishing_tackle_uses"][slot] = std::clamp<Int>(uses, 1, 20);
    }
}

std::string migrate(DayCycle& shop) {
    GameState& state = shop.state;
    if (!is_old(state)) return "";
    const Value old = FishingProfile::record(state);
    Edit profile = FishingProfile::edit(state);
    for (const FishingRod& rod : RodStats::rods()) {
        const std::string id(rod.id), kind = kind_for_rod(id);
        profile.erase(id + "_tackle_uses");
        profile.erase(id + "_tackle_uses_2");
        if (!old["rods"].has(id)) continue;
        // A rod of this kind that is already in the game is taken for the old one, so no second is
        // made.
        Int uid = state.first_of(kind);
        if (uid == 0) uid = put_somewhere(shop, kind);
        if (uid == 0) return "旧鱼竿需要实体存放位置，请回家腾出空间后重新进入渔站；原记录完整保留。";
        fit(state.edit_item(uid)["state"], old, id);
    }
    // Reached when each rod marked as owned has its item; a return for want of room leaves the
    // version below 2, and is_old still holds.
    profile["rod_inventory_version"] = 2;
    profile["attachments"] = Dict();
    profile["secondary_attachments"] = Dict();
    select(state, state.first_of(kind_for_rod(old.get("equipped", "riverwatch"))));
    return "";
}

}  // namespace FishingRods
