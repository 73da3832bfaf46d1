// The time of a hunt, in milliseconds. It runs with the clock on the wall and stands still while the player
// looks into his pack; that is the hunt's own wall time. Weapons are made ready by another clock, which
// stands still in moments of dead-eye, too.
#pragma once

#include "base/value.h"

namespace Hunting {

Int now();  // on the wall

bool paused(const Value& hunt);
void set_paused(const Edit& hunt, bool value);
bool clock_needs_rebase(const Value& hunt);  // the wall's clock was put back: pausing anew sets it going

Int wall_time(const Value& hunt);
Int clock(const Value& hunt);            // by which `ready_at` of a weapon is told
Int clock(const Value& hunt, Int wall);  // as it stood then

}  // namespace Hunting
