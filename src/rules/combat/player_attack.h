// One attack of the player, from the moment he raises his weapon until it hits. Only then it costs anything.
#pragma once

#include "base/value.h"

class Combat;

namespace PlayerAttack {

void begin(Combat& fight, Int slot, Int target);  // with what this hand holds
void begin_unarmed(Combat& fight);                // when somebody is near enough
void land(Combat& fight, const Value& attack);

}  // namespace PlayerAttack
