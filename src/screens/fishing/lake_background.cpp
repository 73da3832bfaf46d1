/*
 * Draws a fishing place in layers and keeps the rings that splashes leave on its water. The host
 * calls animate with its clock, which ages the rings, drops old ones and asks for a redraw; splash
 * stamps new rings with the time of the last such call. Pictures should be readied through prepare
 * before the first draw.
 */
#include "screens/fishing/lake_background.h"

#include <algorithm>

#include "screens/art/approved_art.h"
#include "screens/fishing/cast_timeline.h"
#include "screens/fishing/cloud_banks.h"

// From back to front. Only the lake has a sky of its own, before which everything else sinks.
struct Scenery {
    std::string_view place;
    const char *sky, *water, *ground;
    float sway;  // of the water, in pixels
};
static constexpr Scenery SCENERY[] = {
    {"reed_shallows", nullptr, "lake/reed_shallows_water", "lake/reed_shallows", 1},
    {"sunken_bay", nullptr, "lake/wreck_bay_water", "lake/wreck_bay", 2.2f},
    {"fishing_station", "lake/sky", "lake/water", "lake/shore", 1},
};

static const Scenery& scenery_of(std::string_view place) {
    const auto* found = std::ranges::find(SCENERY, place, &Scenery::place);
    // An unknown place gets the last entry, the lake, so that entry has to stay at the end of the
    // table.
    return found == std::end(SCENERY) ? *std::prev(found) : *found;
}

// Reaches 240 units past a canvas of 480 x 860 on the left and right, and 160 above and below.
static const Rect PAINTED{-240, -160, 960, 1180};
static constexpr double RING_SECONDS = 3;
static constexpr std::size_t MOST_RINGS = 6;

bool LakeBackground::prepare(const std::string& place) {
    const Scenery& scenery = scenery_of(place);
    bool is_ready = scenery.sky || CloudBanks::prepare();
    // Goes on after a picture that is not ready, so a single call asks for all of them.
    for (const char* key : {scenery.sky, scenery.water, scenery.ground})
        if (key && !ApprovedArt::prepare(key)) is_ready = false;
    return is_ready;
}

LakeBackground::LakeBackground(std::string place) : Control("LakeBackground"), _scenery(scenery_of(place)) {
    touch = Touch::ignore;
}

float LakeBackground::sinks(float lift) const { return _scenery.sky ? lift * CastTimeline::LAKE_SINKS : 0; }

void LakeBackground::animate(double clock, float lift) {
    _clock = clock;
    _lift = lift;
    std::erase_if(_rings, [this](const Ring& ring) { return _clock - ring.began > RING_SECONDS; });
    redraw();
}

void LakeBackground::splash(Point at) {
    // Rings are added in order of time, so the first is the oldest and makes room for the seventh.
    if (_rings.size() == MOST_RINGS) _rings.erase(_rings.begin());
    _rings.push_back({at, _clock});
}

void LakeBackground::_draw_water(Canvas& canvas, const Picture& water, Rect into) const {
    // The effect reads the clock and the sway first, then three numbers for each ring: its place
    // as a share of the painted area, and its age. A ring at (240, 430) becomes 0.5, 0.5.
    std::vector<float> numbers{static_cast<float>(_clock), _scenery.sway};
    for (const Ring& ring : _rings) {
        const Point at = ring.at - PAINTED.position;
        // A ring drawn before the next animate would have an age of 0; this keeps it above that.
        const auto age = static_cast<float>(std::max(0.001, _clock - ring.began));
        numbers.insert(numbers.end(), {at.x / PAINTED.size.x, at.y / PAINTED.size.y, age});
    }
    canvas.effect("water", water, into, numbers, {});
}

void LakeBackground::draw(Canvas& canvas) {
    // Water and ground share this rectangle, so the shore stays joined to the water while both
    // sink before a fixed sky.
    const Rect sunk{PAINTED.position + Point{0, std::round(sinks(_lift))}, PAINTED.size};
    if (_scenery.sky) canvas.picture(ApprovedArt::resource(_scenery.sky), PAINTED);
    _draw_water(canvas, ApprovedArt::resource(_scenery.water), sunk);
    canvas.picture(ApprovedArt::resource(_scenery.ground), sunk);
    if (!_scenery.sky) CloudBanks::draw(canvas, _clock);
}
