// What is thrown in a fight.
#pragma once

#include <string>

namespace CombatItems {

std::string description(const std::string& kind);  // "" for what isn't thrown

}  // namespace CombatItems
