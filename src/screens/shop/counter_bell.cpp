#include "screens/shop/counter_bell.h"

#include <cmath>

#include "engine/system.h"

static constexpr float DOWN_SECONDS = 0.055f;  // until the button is all the way down

CounterBell::CounterBell() : Control("CounterBell"), _picture(Pictures::get("shop/bell")) {
    touch = Touch::ignore;
    _voice.level = -7;
}

void CounterBell::ring() {
    if (vibrates) System::vibrate(0.03);
    _voice.play(Sounds::get("counter_bell"));
    _swinging.stop();
    _swinging = run(_swing());
}

static float depth(float age) {
    constexpr float DEEPEST = 3, UP_SECONDS = 0.15f;
    if (age < DOWN_SECONDS) return DEEPEST * age / DOWN_SECONDS;
    return DEEPEST * std::max(0.f, 1 - (age - DOWN_SECONDS) / UP_SECONDS);
}

static float trembling(float age) {
    if (age < DOWN_SECONDS) return 0;
    return std::sin((age - DOWN_SECONDS) * 58) * 0.055f * std::exp(-7 * age);
}

Routine CounterBell::_swing() {
    constexpr float SECONDS = 0.65f;
    for (float age = 0; age < SECONDS; age += static_cast<float>(co_await next_frame())) {
        _press_depth = depth(age);
        _wobble = trembling(age);
        redraw();
    }
    _press_depth = _wobble = 0;
    redraw();
}

void CounterBell::draw(Canvas& canvas) {
    const Size whole = _picture.size(), shown = fitted(whole, size());
    const Point foot{size().x / 2, (size().y + shown.y) / 2};
    canvas.save();
    canvas.transform(Transform::moved(foot) * Transform::turned(_wobble) *
                     Transform::scaled(Point{1, 1} * (shown.x / whole.x)) *
                     Transform::moved({-whole.x / 2, -whole.y}));
    const float button = std::floor(whole.y * 0.28f);
    canvas.picture(_picture.region({0, 0, whole.x, button}), {0, _press_depth, whole.x, button});
    const Rect dome{0, button, whole.x, whole.y - button};
    canvas.picture(_picture.region(dome), dome);
    canvas.restore();
}
