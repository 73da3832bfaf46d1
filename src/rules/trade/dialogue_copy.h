// What people say and what the shop tells the player: every line by its id, in one of its variants.
#pragma once

#include <string>

#include "base/value.h"

namespace DialogueCopy {

// The same customer says the same thing until the haggling goes on. A 【name】 in the line is replaced by the
// value of that name. "" for an id without lines.
std::string line(const std::string& id, const Value& client = Dict(), const Value& values = Dict(),
                 Int salt = 0);

}  // namespace DialogueCopy
