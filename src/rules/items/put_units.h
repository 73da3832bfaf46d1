// Goods that arrive in an inventory: onto stacks that are the same first, in table order, then as new stacks
// from the first free cell on. In a bench they may lie the other way.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

// Returns how many units found room.
Int put_units(GameState& state, const std::string& kind, const std::string& inventory, Int count,
              const Value& properties = Dict(), bool may_turn = false);
