// What the player decides by telephone for a career of his, as his factories are. It is an action like any
// other, and refused while he is out, or has goods on the counter.
//
//     CareerTransactions::run(cycle, store, "industry", "build", Dict{{"id", "ranch"}});
#pragma once

#include <string>

#include "rules/day/day_cycle.h"

namespace CareerTransactions {

// The system is "factory", the older one, or "industry", the park. Returns the refusal, or "".
std::string run(DayCycle& cycle, SaveStore& store, const std::string& system, const std::string& action,
                const Value& args = Dict());

// The same for a copy of the shop, on any thread, as `act` and `background.start` want it.
DayCycle::Operation operation(const std::string& system, const std::string& action,
                              const Value& args = Dict());

}  // namespace CareerTransactions
