#include "rules/menu/opening_supplies.h"

#include "rules/items/game_state.h"

namespace OpeningSupplies {

bool enabled(const GameState& state, const std::string& id) {
    return state.inventories["shop"]["opening"]["supplies"][id].whole() > 0;
}

}  // namespace OpeningSupplies
