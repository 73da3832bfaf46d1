// How long a finger or the mouse rests on a thing before it lifts it: at once, or after a tenth of a second,
// as the player chose in the settings.
#pragma once

#include "base/numbers.h"

namespace ItemDragTiming {

constexpr Int DEFAULT_MS = 100;

Int normalize(Int milliseconds);  // 0 stays 0, anything else is the default
Int delay_ms();
void set_delay_ms(Int milliseconds);

}  // namespace ItemDragTiming
