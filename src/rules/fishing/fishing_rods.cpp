/*
 * Translates between rod ids and item kinds, stores the chosen rod in the fishing profile and
 * checks rods as items. Whatever asks here if an item is a rod goes through `rod_id_for_kind`,
 * which sends the id back through `kind_for_rod`, so a kind with the right prefix but an unlisted
 * id counts as no rod.
 */
#include "rules/fishing/fishing_rods.h"

#include <algorithm>

#include "rules/fishing/fishing_profile.h"
#include "rules/fishing/fishing_reach.h"
#include "rules/fishing/rod_stats.h"
#include "rules/fishing/tackle_stats.h"
#include "rules/items/game_state.h"

namespace FishingRods {

std::string kind_for_rod(const std::string& id) {
    // The id is compared with the one in the entry found, so an entry that `info` gives under
    // another id isn't taken for this rod.
    return RodStats::info(id).id == id ? "fishing_rod_" + id : "";
}

std::string rod_id_for_kind(const std::string& kind) {
    constexpr std::string_view PREFIX = "fishing_rod_";
    if (!kind.starts_with(PREFIX)) return "";
    const std::string id = kind.substr(PREFIX.size());
    return kind_for_rod(id).empty() ? "" : id;
}

bool accessible(const FishingReach& reach, Int uid) {
    return !rod_id_for_kind(reach.state.item(uid)["kind"]).empty() && reach.has(uid);
}

Int selected(const GameState& state) { return FishingProfile::record(state)["equipped_rod_uid"].whole(); }

void select(GameState& state, Int uid) {
    Edit profile = FishingProfile::edit(state);
    profile["equipped_rod_uid"] = uid;
    // Choosing none clears the uid alone; "equipped" goes on naming the last rod.
    if (uid > 0) profile["equipped"] = rod_id_for_kind(state.item(uid)["kind"]);
    // Until they are things, his rods stand nowhere but in this record.
    if (is_old(state)) return;
    // Built afresh at each choice, so a kind of rod that he no longer owns drops out of the
    // record.
    Dict oldest;  // of each kind of rod
    for (const FishingRod& rod : RodStats::rods()) {
        const std::string id(rod.id);
        if (const Int owned = state.first_of(kind_for_rod(id)); owned > 0) oldest.set(id, owned);
    }
    profile["rods"] = oldest;
}

bool has_tackle(const Value& item) {
    return std::ranges::any_of(item["state"]["fishing_tackle_slots"].list(),
                               [](const Value& piece) { return piece != ""; });
}

std::string item_error(const Value& item) {
    if (rod_id_for_kind(item["kind"]).empty()) return "";
    const Value &state = item["state"], &slots = state["fishing_tackle_slots"],
                &uses = state["fishing_tackle_uses"];
    if (item["quantity"] != 1 || state.has("durability")) return "鱼竿数量或状态无效。";
    if (!slots.is_list() || !uses.is_list() || slots.size() != 2 || uses.size() != 2)
        return "鱼竿强化格无效。";
    for (const Int slot : {0, 1}) {
        // Slot and uses must agree: an empty slot has exactly 0 uses left, a fitted one 1 to 20.
        // Thus an empty slot with 3 uses is refused, and so is a fitted piece with 0.
        const bool is_empty = slots[slot] == "";
        const bool is_fitted = slots[slot].is_text() && TackleStats::info(slots[slot]);
        if ((!is_empty && !is_fitted) || !uses[slot].is_whole(is_empty ? 0 : 1, is_empty ? 0 : 20))
            return "鱼竿配件次数无效。";
    }
    return TackleStats::compatible(slots[0], slots[1]) ? "" : "同一鱼竿不能重复安装同类配件。";
}

}  // namespace FishingRods
