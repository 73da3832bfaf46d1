// What only hunters can: for five seconds the wood stands still, and they mark where their next shots will
// hit. Then those are fired one after the other, as fast as the weapon can.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;

namespace Hunting {

inline constexpr Int MAX_MARKS = 8;
inline constexpr Int DEAD_EYE_DURATION_MS = 5000, DEAD_EYE_COOLDOWN_MS = 20000;  // from its beginning

bool is_hunter(const DayCycle& cycle);
bool dead_eye_active(const Value& hunt);
std::string dead_eye_error(const DayCycle& cycle);  // why it can neither begin nor end now, or ""
void end_dead_eye(const Edit& hunt);

// A mark is {zone: "head" or "heart", offset: from the middle of that zone as it is seen, in its radii}.
void clear_marks(const Edit& hunt);

// Steps of a hunt.
std::string toggle_dead_eye(DayCycle& cycle, const Edit& hunt, const Value& argument);
std::string mark(DayCycle& cycle, const Edit& hunt, const Value& argument);  // {zone, offset, seq}
std::string begin_volley(DayCycle& cycle, const Edit& hunt, const Value& argument);
std::string cancel_marks(DayCycle& cycle, const Edit& hunt, const Value& argument);  // "weapon": for its sake

}  // namespace Hunting
