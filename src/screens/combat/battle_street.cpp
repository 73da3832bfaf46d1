#include "screens/combat/battle_street.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "base/content.h"
#include "screens/art/approved_art.h"

namespace BattleStreet {

namespace {

constexpr const char* SHADOW = "battle/shadow";

struct Front {
    std::string picture;
    float begins = 0;  // so far into it; neighbours show different houses
};

const Content::Once<std::map<std::string, Front>> FRONTS([] {
    constexpr float HALF = 480;
    std::map<std::string, Front> fronts;
    std::map<std::string, int> places;
    for (const Content::Row& row : Content::Table("places.tsv")) {
        const std::string& street = row.text("street");
        fronts[row.text("place")] = {"battle/" + street, places[street]++ % 2 == 0 ? 0 : HALF};
    }
    return fronts;
});

const Front& front_of(const std::string& place) {
    static const Front OUT_OF_TOWN{"battle/edge"};
    const auto found = FRONTS->find(place);
    return found == FRONTS->end() ? OUT_OF_TOWN : found->second;
}

std::string near_of(const Front& front) { return front.picture + "_near"; }

// Its right side goes on with its left one.
void repeat(Canvas& canvas, const Picture& strip, float begins, float top, float width) {
    for (float left = -begins; left < width; left += strip.size().x)
        canvas.picture(strip, {{left, top}, strip.size()});
}

}  // namespace

bool prepare(const std::string& place) {
    const Front& front = front_of(place);
    const std::string pictures[] = {front.picture, near_of(front), SHADOW};
    return std::ranges::count_if(pictures, ApprovedArt::prepare) == std::ssize(pictures);
}

void draw(Canvas& canvas, Size view, const std::string& place) {
    constexpr float HOUSES_FOOT = 310, BEHIND_FAR_ROW = 34;  // in the picture; above the feet there
    const Front& front = front_of(place);
    const Picture houses = ApprovedArt::resource(front.picture), near = ApprovedArt::resource(near_of(front));
    if (houses.empty() || near.empty()) return;
    const float top = std::round(view.y * FAR_ROW) - BEHIND_FAR_ROW - HOUSES_FOOT;
    const float kerb = std::round(view.y * NEAR_ROW);
    repeat(canvas, houses, front.begins, top, view.x);
    if (top > 0)  // higher than any phone: the sky goes on
        canvas.picture(houses.region({{}, {houses.size().x, 1}}), {{}, {view.x, top}});
    repeat(canvas, near, front.begins, kerb, view.x);
    if (const float left = view.y - kerb - near.size().y; left > 0)
        canvas.picture(near.region({{0, near.size().y - 1}, {1, 1}}), {{0, view.y - left}, {view.x, left}});
}

void draw_shadow(Canvas& canvas, Point feet, float opacity) {
    const Picture shadow = ApprovedArt::resource(SHADOW);
    const Point corner =
        feet - shadow.size() / 2 + Point{shadow.size().x / 10, 0};  // the light comes from the left
    canvas.picture(shadow, {corner, shadow.size()}, Color::WHITE.faded(0.45f * opacity), {});
}

}  // namespace BattleStreet
