/*
 * Keeps a hunt's time as a value and the wall stamp at which it was true. Reading adds what has
 * passed since the stamp and stores nothing; only `set_paused` writes both anew. The weapon clock
 * is derived from that time by taking off what dead-eye held back.
 */
#include "rules/hunting/hunt_clock.h"

#include <algorithm>

#include "base/outside.h"

namespace Hunting {

Int now() { return to_whole(Outside::unix_time() * 1000); }

bool paused(const Value& hunt) { return hunt["time"]["paused"].flag(); }

bool clock_needs_rebase(const Value& hunt) {
    return hunt.has("time") && !paused(hunt) && hunt["time"]["stamp"].whole() > now();
}

static Int wall_time(const Value& hunt, Int wall) {
    const Value& time = hunt["time"];
    if (time.is_nothing()) return wall;
    const Int since = paused(hunt) ? 0 : std::max<Int>(0, difference(wall, time["stamp"].whole()));
    return sum(time["at"].whole(), since);
}
Int wall_time(const Value& hunt) { return wall_time(hunt, now()); }

// One reading of the wall serves `at` and `stamp`, so no millisecond is lost or counted twice
// between them.
void set_paused(const Edit& hunt, bool value) {
    const Int wall = now();
    hunt["time"] = Dict{{"at", wall_time(hunt, wall)}, {"stamp", wall}, {"paused", value}};
}

// With start 1000, end 5000, offset 0 and no scale stored, wall 3000 has 2000 inside, loses 1500
// and gives 1500. Past the end the loss stays at 3000.
Int clock(const Value& hunt, Int wall) {
    constexpr double ONCE = 0.25;  // the first hunters only slowed time down
    const Value& moment = hunt["dead_eye"];
    if (moment.is_nothing()) return wall;
    const Int start = moment["start"].whole(), length = std::max<Int>(0, moment["end"].whole() - start);
    const Int inside = std::clamp<Int>(difference(wall, start), 0, length);
    const double lost = static_cast<double>(inside) * (1 - moment.get("clock_scale", ONCE));
    return wall - moment["offset"].whole() - floored(lost);
}
Int clock(const Value& hunt) { return clock(hunt, wall_time(hunt)); }

}  // namespace Hunting
