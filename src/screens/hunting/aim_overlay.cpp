#include "screens/hunting/aim_overlay.h"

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

void AimOverlay::see(float clearly) {
    if (std::exchange(_moment, clearly) != clearly) redraw();
}

void AimOverlay::shoot(Point at, bool arrow) {
    _goal = at;
    _is_arrow = arrow;
    _flies = 0;
    _flash = arrow ? 0 : 0.22f;
    redraw();
}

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

void AimOverlay::draw(Canvas& canvas) {
    const Point middle = size() / 2;
    _darken_edges(canvas);
    for (const Point mark : _marks)
        for (const float side : {1.f, -1.f}) {
            const Point arm{7 * side, 7};
            stroke(canvas, mark - arm, mark + arm, 0xff4630, 2.7f, 5);
        }
    const Color color = _on_target ? Color(0xf6c65a) : Color(0xf4f0e2);
    for (const Point way : {Point{0, -1}, Point{1, 0}, Point{0, 1}, Point{-1, 0}})
        stroke(canvas, middle + way * 6, middle + way * 15, color, 2.4f, 5);
    if (_flies < FLIGHT) _draw_shot(canvas);
    if (_flash > 0) canvas.rectangle({{}, size()}, Color(0xffe7b0, _flash));
}

// From each side inwards, in strips that meet without a seam: a little always, more in a moment of dead-eye.
void AimOverlay::_darken_edges(Canvas& canvas) const {
    constexpr int STRIPS = 24;
    const float strength = std::max(0.14f, 0.6f * _moment);
    const Size strip = size() * 0.3f / static_cast<float>(STRIPS);
    for (int i = 0; i < STRIPS; ++i) {
        const float at = static_cast<float>(i), left = 1 - at / STRIPS;
        const Color dark(0x0a1422, strength * left * left);
        const float x = at * strip.x, y = at * strip.y;
        for (const Rect& part : {Rect{x, 0, strip.x, size().y},
                                 {size().x - x - strip.x, 0, strip.x, size().y},
                                 {0, y, size().x, strip.y},
                                 {0, size().y - y - strip.y, size().x, strip.y}})
            canvas.rectangle(part, dark);
    }
}

void AimOverlay::_draw_shot(Canvas& canvas) const {
    const Point start{size().x * 0.5f, size().y * 0.88f}, way = _goal - start;
    const float far = std::max(1.f, length(way));
    const Point ahead = way / far, aside{-ahead.y, ahead.x};
    const Point tip = start + way * static_cast<float>(_flies / FLIGHT);
    if (!_is_arrow) return canvas.line(tip - ahead * 28, tip, 0xffe19a, 3);
    canvas.line(tip - ahead * 25, tip, 0x6b4a2c, 2.4f);
    canvas.polygon({tip, tip - ahead * 10 + aside * 3, tip - ahead * 10 - aside * 3}, 0xd9dcd6);
    for (const float side : {1.f, -1.f})
        canvas.line(tip - ahead * 21, tip - ahead * 28 + aside * (5 * side), 0xe9e2d0, 1.8f);
}
