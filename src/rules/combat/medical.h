// Medicine: what it heals, and its use at home and in a fight. It works on a record with the wounds of
// whoever is treated: {health, injured, antiseptic}, and in a fight the battle's own.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace Medical {

bool usable(const std::string& kind);
// Points of life. A good fighter knows how to dress a wound, so a shop's player gets more.
Int heal_amount(const std::string& kind, const GameState* shop = nullptr);
std::string description(const std::string& kind,
                        const GameState* shop = nullptr);  // "" for what is no medicine

std::string use(GameState& state, Int uid, Edit status,
                bool in_battle = false);  // one unit; "" or the refusal
std::string validation_error(const Value& status);

}  // namespace Medical
