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
// budget_limited_units}. What comes first is sold first, where it wants fewer.
Dict cargo_quote(const std::vector<Value>& goods, const Value& call);
Int income(std::vector<Value> goods, const Value& call);  // for all of it, the dearest first

// Of what he carries at a camp: a single stack, or 0 for everything, the dearest first; or those that he has
// chosen, in his order.
Dict sale_preview(const GameState& state, Int uid = 0);
Dict selection_preview(const GameState& state, const List& uids);
std::string sell(DayCycle& cycle, const Value& expected);
std::string sell_selected(DayCycle& cycle, const Value& expected);

}  // namespace FreightTrade
