// What a camp buys, what it pays, and the sale. A camp takes what it has called for, up to so many pieces of
// each sort and as far as its money reaches; the rest stays with the player.
//
//     Dict quote = FreightTrade::selection_preview(state, List{biscuit, water});   // what he'd get for them
//     std::string refusal = explore_action(cycle, store, "freight_sell_selected", quote);
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class DayCycle;
class GameState;

namespace FreightTrade {

bool accepts(const Value& item, const Value& call,
             bool while_it_lasts = true);  // as long as it wants more of that
Int unit_price(const Value& item, const Value& call);

// {items: [{item, unit, amount}], total, error, budget, remaining_units, quantity_limited_units,
// budget_limited_units}. Who comes first is served first.
Dict cargo_quote(const std::vector<Value>& goods, const Value& call);

// Of what he carries at a camp: a single stack, or 0 for everything; or those that he has chosen.
Dict sale_preview(const GameState& state, Int uid = 0);
Dict selection_preview(const GameState& state, const List& uids);
std::string sell(DayCycle& cycle, const Value& expected);
std::string sell_selected(DayCycle& cycle, const Value& expected);

}  // namespace FreightTrade
