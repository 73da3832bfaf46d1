// What the player has on him outside, and what becomes of it when he loses a fight: everything goes, and what
// was insured comes back as it was. A policy covers the bag, both hands and the worn armour, but nothing that
// lies in the bag.
#pragma once

#include "base/value.h"

class GameState;

namespace EquipmentInsurance {

Dict insurance_items(const GameState& state, Int bag);  // uid to record

struct Quote {
    Int value = 0, premium = 0;
};
Quote insurance_quote(const GameState& state, Int bag);
Int premium_for(Int value);
Dict policy(const GameState& state, Int bag);  // {scope, premium, value, items, inventory}

// Returns how many units are lost for good. Only the fisherman's own rod stays in the bag, with its bait and
// tackle: he gives it once. The policy may be empty.
Int lose_belongings(GameState& state, Int bag, const Value& policy);

// Finds become goods like any other.
void clear_loot_marks(GameState& state);

}  // namespace EquipmentInsurance
