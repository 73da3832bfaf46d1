#include "rules/shop/bulk_plan.h"

#include "rules/guide/tutorial_progress.h"
#include "rules/items/game_state.h"

Dict BulkPlan::begin_quote(const GameState& state, Dict asked) {
    asked.set("items", state.items());
    asked.set("inventories", TutorialProgress::without_record(state.inventories));
    return asked;
}

Dict BulkPlan::preview(const GameState& state, const Dict& asked) const {
    GameState copy = state;
    return try_out(copy, asked);
}

// Only the items are taken over: the new player's course doesn't count what is moved in bulk.
std::string BulkPlan::carry_out(GameState& state, const Value& expected) const {
    for (const Value& uid : expected[std::string_view(chosen)].list()) {
        if (!uid.is_whole()) return invalid;
    }
    GameState copy = state;
    const Dict quote = try_out(copy, expected);
    if (quote["error"] != "") return quote["error"];
    if (!(quote == expected)) return outdated;
    state.set_items(copy.items());
    return "";
}
