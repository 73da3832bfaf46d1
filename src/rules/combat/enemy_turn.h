// What an enemy does in a tick: prepare a blow and strike, do what only its kind can, or come nearer.
#pragma once

#include "base/value.h"

class Combat;

namespace EnemyTurn {

void take(Combat& fight, const Edit& enemy);

}  // namespace EnemyTurn
