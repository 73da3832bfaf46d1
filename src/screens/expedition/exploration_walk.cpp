#include "screens/expedition/exploration_walk.h"

#include <numbers>

static constexpr double WALK_SECONDS = 1.35;

ExplorationWalk::ExplorationWalk(ExplorationRouteView& page)
    : Interlude("ExplorationWalk", WALK_SECONDS), _page(page) {
    page.begin_walk();
}

void ExplorationWalk::play(double /*seconds*/, double share) {
    constexpr float PI = std::numbers::pi_v<float>;
    const auto at = static_cast<float>(share);
    const float strength = std::sin(PI * at);  // it begins and ends gently
    if (!_page) return free();
    _page->sway(1 + 0.08f * strength, Point{4 * std::sin(4 * PI * at), 6 * std::sin(8 * PI * at)} * strength);
}

void ExplorationWalk::ended() {
    if (_page) _page->end_walk();
}
