/*
 * Gathers the goods in one Dict shaped like a stack, of whatever size, and drains it: first into
 * like stacks, then into new ones of at most the limit. What is left in it at the end found no
 * room.
 */
#include "rules/items/put_units.h"

#include <algorithm>

#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/stack_trade_credit.h"

Int put_units(GameState& state, const std::string& kind, const std::string& inventory, Int count,
              const Value& properties, bool may_turn) {
    const Int limit = state.stack_limit(kind);
    Dict goods{{"kind", kind}, {"quantity", count}, {"state", Dict(properties)}};  // a stack of any size
    for (const Value& stack : state.contents(inventory)) {
        Int units = std::min(goods["quantity"].whole(), limit - stack["quantity"].whole());
        if (units > 0 && FoodQuality::same_stack(stack, goods))
            StackTradeCredit::transfer(goods, state.edit_item(stack["uid"].whole()), units);
    }
    // With a limit of 10, 25 units and a like stack of 7, 3 units top that up and new stacks of
    // 10, 10 and 2 follow.
    while (goods["quantity"].whole() > 0) {
        Int units = std::min(goods["quantity"].whole(), limit);
        Dict part = StackTradeCredit::properties_for(goods, units);
        const auto [cell, rotated] =
            may_turn ? state.first_spot(kind, inventory, false, 0, part)
                     : GameState::Spot{state.first_space(kind, inventory, false, 0, part), false};
        if (cell == GameState::NO_CELL) break;
        if (state.add_item(kind, inventory, cell, units, part, rotated) == 0) break;
        // Taken off only once stored, so units that add_item refused are not counted as placed.
        StackTradeCredit::consume(goods, units);
    }
    Int placed = count - goods["quantity"].whole();
    if (placed > 0) state.changed();
    return placed;
}
