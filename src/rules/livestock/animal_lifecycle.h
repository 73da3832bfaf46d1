// Animals age by night and die of it.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace AnimalLifecycle {

Int age(const Value& animal);
bool elderly(const Value& animal, Int at = -1);
std::string phase(const Value& animal);
Int remaining(const Value& animal);  // nights
void tick(Edit animal, std::vector<std::string>& logs);
Dict migrated(const Value& items);  // animals of old shops get an age
std::string tonight(const GameState& state);

}  // namespace AnimalLifecycle
