#include <algorithm>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/to_come.h"

static constexpr Int MOST_FERTILITY = 100, MOST_CONCENTRATED = 120;
static constexpr const char* CONCENTRATED = "concentrated_fertilizer";

// What one unit gives; 0 for what is no fertilizer.
static Int fertility_of(const Value& item) {
    const std::string& kind = item["kind"];
    if (kind == CONCENTRATED) return item["state"]["fertility_units"].whole();
    if (kind == "fertilizer") return 30;
    return is_one_of(kind, {"manure", "zombie_meat"}) ? 10 : 0;
}

std::string Farming::apply_fertilizer(GameState& state, Int fertilizer, Int soil) {
    const Value given = state.item(fertilizer), trough = state.item(soil);
    if (given.is_nothing() || trough.is_nothing()) return "找不到肥料或土槽。";
    if (StorageRules::is_factory(state.inventory_kind(given["inventory"]))) return "远程肥料请先调度回店。";
    const bool is_concentrated = given["kind"] == CONCENTRATED;
    const Int points = fertility_of(given);
    if (trough["kind"] != "soil" || (points == 0 && !is_concentrated) || StorageRules::is_kept(given))
        return "这里放未留用的肥料。";
    const Int fertility = trough["state"]["fertility"].whole(), room = MOST_FERTILITY - fertility;
    if (room <= 0) return "土壤肥力充足。";
    if (is_concentrated && (points < 1 || points > MOST_CONCENTRATED || given["quantity"] != 1))
        return "这份肥料的余量不对，先检查一下。";

    state.edit_item(soil)["state"]["fertility"] = fertility + std::min(room, points);
    if (is_concentrated && points > room) {
        state.edit_item(fertilizer)["state"]["fertility_units"] = points - room;
    } else {
        state.use_up(fertilizer);
    }
    state.changed();
    return "";
}
