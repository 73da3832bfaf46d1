/*
 * Tells a tap from a drag and draws the plate's face and ring. A press counts when the thumb is
 * lifted, hasn't strayed since it came down, and the button is enabled at that moment. The look
 * comes from set_state, which redraws when one of its values differs.
 */
#include "screens/hunting/fire_button.h"

static constexpr Color GOLD = 0xe2c98f, DULL = 0x79806c, DISC = 0x1d2a20;
static constexpr Point MIDDLE{60, 60};

FireButton::FireButton(std::string name) : ThumbPlate(std::move(name)) {
    on(held_down, [this] { _strayed = false; });
    // Once strayed it stays so, even if the thumb comes back, until the next touch.
    on(pulled, [this](Point way) { _strayed |= length(way) >= TAP_SLOP; });
    on(let_go, [this](bool lifted) {
        if (lifted && !_strayed && _enabled) pressed();
    });
}

void FireButton::set_state(const std::string& caption, bool enabled, float progress) {
    if (caption == _caption && enabled == _enabled && progress == _progress) return;
    _caption = caption;
    _enabled = enabled;
    _progress = progress;
    redraw();
}

void FireButton::draw_face(Canvas& canvas) {
    constexpr float PI = 3.14159265f;
    const Color line = _enabled ? GOLD : DULL;
    canvas.disc(MIDDLE, 47, DISC);
    canvas.arc(MIDDLE, 46, 0, 2 * PI, GOLD.faded(0.7f), 1.2f);
    canvas.arc(MIDDLE, 44, -0.96f * PI, -0.15f * PI, Color::WHITE.faded(0.25f), 1.4f);

    const Point reticle = MIDDLE - Point{0, 19};
    canvas.arc(reticle, 14, 0, 2 * PI, line, 2.2f);
    for (const Point way : {Point{0, -1}, Point{1, 0}, Point{0, 1}, Point{-1, 0}})
        canvas.line(reticle + way * 9, reticle + way * 21, line, 2.2f);
    canvas.disc(reticle, 2.3f, line);

    // The caption shrinks by 1 from 21 until it fits into 66 units; at 10 it stops, even if it is
    // still too wide.
    constexpr float WIDTH = 66, LARGEST = 21, SMALLEST = 10;
    Font font{LARGEST};
    while (font.size > SMALLEST && TextLayout(_caption, font).size().x > WIDTH) font.size -= 1;
    canvas.text_line(_caption, MIDDLE + Point{0, 23}, font, Color(0xf4ead0).faded(_enabled ? 1 : 0.65f),
                     Align::center);
}

void FireButton::draw_ring(Canvas& canvas) {
    constexpr float PI = 3.14159265f;
    // Starts at -PI / 2: a progress of 0.25 ends at angle 0, and 1 closes the ring.
    if (_progress > 0) canvas.arc(MIDDLE, 55.5f, -PI / 2, -PI / 2 + 2 * PI * _progress, 0xf2dfa8, 2.7f);
}
