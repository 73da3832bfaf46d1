#include "rules/expedition/exploration_threat.h"

#include <algorithm>

#include "base/chance.h"
#include "base/text.h"

namespace ExplorationThreat {

namespace {

struct Band {
    Int metres;                       // up to which it reaches
    std::array<Int, LEVELS> chances;  // in whole percent: their sum is exact, so no roll falls out of the row
    Int limit;                        // that the night can't raise the threat above
};
constexpr Band BANDS[] = {
    {800, {75, 25, 0, 0, 0}, 2},    {1500, {40, 40, 20, 0, 0}, 3},       {2500, {15, 30, 35, 20, 0}, 4},
    {3500, {5, 15, 35, 30, 15}, 5}, {INT64_MAX, {0, 10, 25, 35, 30}, 5},
};

constexpr Int DUSK = 18 * 60, NIGHT = 20 * 60;
constexpr double ENCOUNTERS[LEVELS] = {0.2, 0.35, 0.5, 0.65, 0.8};

}  // namespace

Int band(Int metres) { return std::ranges::lower_bound(BANDS, metres, {}, &Band::metres) - BANDS; }

const std::array<Int, LEVELS>& chances(Int metres) { return BANDS[band(metres)].chances; }

Int limit(Int metres) { return BANDS[band(metres)].limit; }

Int base(const std::string& place, Int day, Int metres) {
    double roll = Random(text_hash(format_text("threat_v1:%d:%s", day, place))).real() * 100;
    Int level = 1;
    for (Int chance : chances(metres)) {
        roll -= static_cast<double>(chance);
        if (roll < 0) break;
        ++level;
    }
    return level;
}

Int at(Int base, Int minute, Int metres) {
    const Int risen = minute >= NIGHT ? 2 : minute >= DUSK ? 1 : 0;
    return std::min(limit(metres), base + risen);
}

double encounter(Int level) { return ENCOUNTERS[std::clamp<Int>(level, 1, LEVELS) - 1]; }

}  // namespace ExplorationThreat
