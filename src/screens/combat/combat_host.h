// Who shows the pages of a fight, and carries out what the player decides on them.
#pragma once

#include <functional>
#include <string>

#include "base/value.h"

struct CombatHost {
    // "" or the refusal. It may come later, when a step of the fight is just being saved.
    using Answer = std::function<void(const std::string& refusal)>;
    std::function<void(const std::string& action, const Value& argument, const Answer& answer)> act;
    std::function<void()> retreat;  // asks the player first
};
