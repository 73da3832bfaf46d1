// What can be cut from the dead after a fight that was won.
#pragma once

#include "base/value.h"

namespace ZombieLoot {

Int meat_count(const Value& enemies, Int encounter_seed);
void append_rewards(Edit outing, Int encounter_seed);  // once for every fight

}  // namespace ZombieLoot
