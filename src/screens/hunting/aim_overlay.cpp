/*
 * Draws the aiming view from a handful of stored values. The setters keep a value and ask for a
 * redraw when it differs from the last, so they may be called every frame. A shot is different:
 * shoot starts its clock anew each time, and advance must then be called with the time passed
 * until it returns false. What draw shows of the shot depends on that clock and on the flash.
 */
#include "screens/hunting/aim_overlay.h"

#include "base/space.h"

static constexpr double FLIGHT = 0.18;  // seconds

AimOverlay::AimOverlay() : Control("HuntingAimOverlay") { touch = Touch::ignore; }

void AimOverlay::aim(bool on_target) {
    if (std::exchange(_on_target, on_target) != on_target) redraw();
}

void AimOverlay::mark(std::vector<Point> marks) {
    if (marks == _marks) return;
    _marks = std::move(marks);
    redraw();
}

void AimOverlay::point_out(std::vector<Point> organs) {
    if (organs == _organs) return;
    _organs = std::move(organs);
    redraw();
}

void AimOverlay::see(float clearly) {
    if (std::exchange(_moment, clearly) != clearly) redraw();
}

// Without an arrow, the 0.22 is both the flash's first opacity and its length in seconds, since
// advance takes the time passed from it. It thus outlasts the flight by 0.04 seconds.
void AimOverlay::shoot(Point at, bool arrow) {
    _goal = at;
    _is_arrow = arrow;
    _flies = 0;
    _flash = arrow ? 0 : 0.22f;
    redraw();
}

// The call that ends the motion still redraws and returns true, so that the last picture is one
// without the shot. Before the first shot _flies is 1, beyond FLIGHT, and nothing moves.
bool AimOverlay::advance(double seconds) {
    if (_flies >= FLIGHT && _flash <= 0) return false;
    _flies += seconds;
    _flash = std::max(0.f, _flash - static_cast<float>(seconds));
    redraw();
    return true;
}

// Twice: dark, and in its colour above that.
static void stroke(Canvas& canvas, Point from, Point to, Color color, float width, float shadow) {
    canvas.line(from, to, Color(0x120d0a, 0.75f), shadow);
    canvas.line(from, to, color, width);
}

// Later things cover earlier ones: the dark edges lie beneath the marks, and the flash lies over
// everything.
void AimOverlay::draw(Canvas& canvas) {
    const Point middle = size() / 2;
    _darken_edges(canvas);
    for (const Point organ : _organs) {
        canvas.disc(organ, 3, Color(0x120d0a, 0.6f));
        canvas.disc(organ, 2, 0xff4630);
    }
    for (const Point mark : _marks)
        for (const float side : {1.f, -1.f}) {
            const Point arm{7 * side, 7};
            stroke(canvas, mark - arm, mark + arm, 0xff4630, 2.7f, 5);
        }
    _draw_cross(canvas, middle);
    if (_flies < FLIGHT) _draw_shot(canvas);
    if (_flash > 0) canvas.rectangle({{}, size()}, Color(0xffe7b0, _flash));
}

// Whoever would hit sees it at a glance: it is gold, and a ring closes around it.
void AimOverlay::_draw_cross(Canvas& canvas, Point middle) const {
    constexpr float RING = 20;
    const Color color = _on_target ? Color(0xffc22e) : Color(0xf4f0e2);
    if (_on_target) {
        canvas.arc(middle, RING, 0, 2 * PI, Color(0x120d0a, 0.75f), 6);
        canvas.arc(middle, RING, 0, 2 * PI, color, 3);
    }
    // The arms run from 6 to 15 units, which leaves the middle free and stays inside the ring at
    // 20.
    for (const Point way : {Point{0, -1}, Point{1, 0}, Point{0, 1}, Point{-1, 0}})
        stroke(canvas, middle + way * 6, middle + way * 15, color, _on_target ? 3.4f : 2.4f, 5);
}

// From each side inwards, fading out.
void AimOverlay::_darken_edges(Canvas& canvas) const {
    constexpr int BANDS = 6;  // each fades evenly, all of them ever more gently
    const Point far = size();
    // As a share of the width or height: band 0 starts at the edge, and band 6 would start 30
    // percent inwards.
    const auto at = [&](int band) { return 0.3f * static_cast<float>(band) / BANDS; };
    // Falls with the square of what is left: at full _moment, band 0 has an opacity of 0.6, band 3
    // of 0.15 and band 6 of 0, so the inner rim shows no seam.
    const auto dark = [&](int band) {
        const float left = 1 - static_cast<float>(band) / BANDS;
        return Color(0x0a1422, 0.6f * _moment * left * left);
    };
    const auto fade = [&](Point a, Point b, Point inner_a, Point inner_b, int band) {
        const Color outer = dark(band), inner = dark(band + 1);
        canvas.triangle({a, b, inner_a}, {outer, outer, inner});
        canvas.triangle({b, inner_a, inner_b}, {outer, inner, inner});
    };
    for (int i = 0; i < BANDS; ++i) {
        const float left = at(i) * far.x, left_in = at(i + 1) * far.x;
        const float top = at(i) * far.y, top_in = at(i + 1) * far.y;
        fade({left, 0}, {left, far.y}, {left_in, 0}, {left_in, far.y}, i);
        fade({far.x - left, 0}, {far.x - left, far.y}, {far.x - left_in, 0}, {far.x - left_in, far.y}, i);
        fade({0, top}, {far.x, top}, {0, top_in}, {far.x, top_in}, i);
        fade({0, far.y - top}, {far.x, far.y - top}, {0, far.y - top_in}, {far.x, far.y - top_in}, i);
    }
}

void AimOverlay::_draw_shot(Canvas& canvas) const {
    const Point start{size().x * 0.5f, size().y * 0.88f}, way = _goal - start;
    // At least 1, so that a goal right at the start doesn't divide by zero.
    const float far = std::max(1.f, length(way));
    const Point ahead = way / far, aside{-ahead.y, ahead.x};
    const Point tip = start + way * static_cast<float>(_flies / FLIGHT);
    if (!_is_arrow) return canvas.line(tip - ahead * 28, tip, 0xffe19a, 3);
    canvas.line(tip - ahead * 25, tip, 0x6b4a2c, 2.4f);
    canvas.polygon({tip, tip - ahead * 10 + aside * 3, tip - ahead * 10 - aside * 3}, 0xd9dcd6);
    for (const float side : {1.f, -1.f})
        canvas.line(tip - ahead * 21, tip - ahead * 28 + aside * (5 * side), 0xe9e2d0, 1.8f);
}
