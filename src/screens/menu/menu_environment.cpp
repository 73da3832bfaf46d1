/*
 * Paints the moving street behind the menu from one number, _elapsed. A routine adds a fixed step
 * to it and asks for a redraw; draw() and its helpers work out the places of the clouds, the sign
 * and the ripples from it and change nothing. The notices stop the routine and start it again, so
 * the picture goes on from where it stood.
 */
#include "screens/menu/menu_environment.h"

#include <cmath>
#include <numbers>

#include "screens/shop/shop_front.h"

static constexpr double STEP = 1.0 / 12;  // seconds: nothing moves farther than a pixel in one
static constexpr Color BEYOND = 0x14212a, ZENITH = 0x1b3145;  // around the pictures, and above the sky
// ABOVE ends where SKY begins: -1000 + 840 = -160.
static const Rect SKY{{-240, -160}, {960, 520}}, ABOVE{{-240, -1000}, {960, 840}};

struct Cloud {
    const char* picture;
    float left, top, speed, opacity;
};
static constexpr float WAY = 1040;  // then it comes again from the left
static constexpr Cloud CLOUDS[] = {
    {"home/cloud_1", -170, 8, 6.4f, 1},    {"home/cloud_2", 100, 26, 6.5f, 0.95f},
    {"home/cloud_1", 350, 3, 6.4f, 1},     {"home/cloud_2", 610, 20, 6.5f, 0.95f},
    {"home/cloud_3", -40, 74, 7.3f, 0.9f}, {"home/cloud_4", 260, 96, 7.4f, 0.9f},
    {"home/cloud_3", 480, 70, 7.3f, 0.9f}, {"home/cloud_4", 770, 90, 7.4f, 0.9f},
};

MenuEnvironment::MenuEnvironment() : Control("Storefront") {
    touch = Touch::ignore;
    fill();
}

void MenuEnvironment::entered() { _passing = run(_pass_time()); }

void MenuEnvironment::notice(Notice notice) {
    if (notice == Notice::focus_lost || notice == Notice::hidden) _passing.stop();
    const bool is_back = notice == Notice::focus_gained || notice == Notice::shown;
    // Focus and visibility may both come back; the test of active() keeps a second routine from
    // being started.
    if (is_back && on_screen() && !_passing.active()) _passing = run(_pass_time());
    Control::notice(notice);
}

Routine MenuEnvironment::_pass_time() {
    while (true) {
        co_await seconds(STEP);
        // Adds the step and not the time that really passed, so after a delay the clouds go on
        // without a jump.
        _elapsed += STEP;
        redraw();
    }
}

// On the shop's canvas, in the middle of the window; the street goes on around it.
void MenuEnvironment::draw(Canvas& canvas) {
    canvas.rectangle({{}, size()}, BEYOND);
    canvas.save();
    canvas.transform(Transform::moved((size() - ShopFront::CANVAS) / 2));
    canvas.align();
    _draw_sky(canvas);
    auto put = [&](const char* key, Point at) {
        const Picture picture = Pictures::get(key);
        canvas.picture(picture, {at, picture.size()});
    };
    put("home/left", {-240, 0});
    put("home/right", {480, 0});
    put("home/street", {});
    _draw_sign(canvas);
    _draw_ripples(canvas);
    canvas.restore();
}

void MenuEnvironment::_draw_sky(Canvas& canvas) const {
    canvas.rectangle(ABOVE, ZENITH);
    canvas.save();
    canvas.clip(SKY);
    const Picture sky = Pictures::get("home/sky");
    for (float left : {-480.f, 0.f, 480.f}) canvas.picture(sky, {{left, SKY.top()}, sky.size()});
    // The sine lets the wind vary between 0.9125 and 1.0875 of its mean speed, so it never turns
    // back. The fastest cloud moves at most 7.4 * 1.0875 / 12, about 0.67 pixels, in a step.
    const auto wind = static_cast<float>(_elapsed + 0.35 * std::sin(0.25 * _elapsed));
    for (const Cloud& cloud : CLOUDS) {
        const Picture picture = Pictures::get(cloud.picture);
        const float width = picture.size().x;
        // The left edge runs from -width to WAY - width and then starts over. fmod keeps the sign,
        // so cloud.left + width must not be negative.
        const float left = std::fmod(cloud.left + width + wind * cloud.speed, WAY) - width;
        canvas.picture(picture, {{std::round(left), cloud.top}, picture.size()},
                       Color::WHITE.faded(cloud.opacity), {});
    }
    canvas.restore();
}

// It looks the same after a quarter of a turn.
void MenuEnvironment::_draw_sign(Canvas& canvas) const {
    static constexpr Point MIDDLE{448, 200};
    static constexpr int STEPS = 12, STEPS_PER_SECOND = 6;
    // Six steps a second of 7.5 degrees each: after 1.6 seconds it is step 9, or 67.5 degrees, and
    // after two seconds it begins again at 0.
    const int step = static_cast<int>(_elapsed * STEPS_PER_SECOND) % STEPS;
    const Picture sign = Pictures::get("home/sign");
    canvas.save();
    canvas.transform(Transform::moved(MIDDLE) *
                     Transform::turned(static_cast<float>(step * std::numbers::pi / 2 / STEPS)));
    canvas.picture(sign, {sign.size() / -2, sign.size()});
    canvas.restore();
}

// Two rings around each drop, made of dots, as far as the puddle reaches.
static void draw_ring(Canvas& canvas, Point middle, float radius, Color color) {
    static constexpr Point PUDDLE{197, 563};
    static constexpr Size REACH{69, 14};
    static constexpr int DOTS = 40, GAP = 9;
    static constexpr float FLAT = 0.23f;
    // A radius below 3 draws nothing, which holds back the inner ring at first. Dots 0, 9, 18, 27
    // and 36 are left out, so the ring is broken in five places.
    for (int dot = 0; dot < DOTS && radius >= 3; ++dot) {
        if (dot % GAP == 0) continue;
        const auto angle = static_cast<float>(dot * 2 * std::numbers::pi / DOTS);
        const Point at{std::round(middle.x + radius * std::cos(angle)),
                       std::round(middle.y + radius * FLAT * std::sin(angle))};
        const Point inside = at - PUDDLE;
        if (std::hypot(inside.x / REACH.x, inside.y / REACH.y) < 1) canvas.rectangle({at, {2, 1}}, color);
    }
}

void MenuEnvironment::_draw_ripples(Canvas& canvas) const {
    struct Drop {
        Point at;
        double ahead;
    };
    static constexpr Drop DROPS[] = {{{178, 560}, 0}, {{219, 565}, 1.1}};
    static constexpr double CYCLE = 3.2, SHOWN = 2.3;  // seconds
    for (const Drop& drop : DROPS) {
        // Each drop rests for 0.9 of its 3.2 seconds. Halfway through the shown part, at 1.15, the
        // outer radius is 17 and the opacity 0.4; towards the end the opacity nears 0, so the
        // rings don't vanish abruptly.
        const double phase = std::fmod(_elapsed + drop.ahead, CYCLE);
        if (phase >= SHOWN) continue;
        const auto progress = static_cast<float>(phase / SHOWN);
        const float radius = 5 + 24 * progress, opacity = 0.8f * (1 - progress);
        draw_ring(canvas, drop.at, radius, Color(0xd8b98a).faded(opacity));
        draw_ring(canvas, drop.at, radius - 5, Color(0x8fa9b8).faded(opacity));
    }
}
