/*
 * Shows the charge of a cast or the state of a fight in a strip at the top of the canvas, one at a
 * time. The show methods copy what they are given and choose the mode, and draw works from those
 * copies alone, so it needs no Fight to be there still. Positions and amounts are shares of a
 * groove's width, from 0 to 1.
 */
#include "screens/fishing/refined_hud.h"

#include "rules/fishing/fight.h"

// On the canvas of 480 x 860. The pictures have their groove where the rail and the fills lie.
static const Rect CHARGE_FRAME{20, 28, 440, 60}, CHARGE{91, 47, 351, 20};
// Lies nearly where the charge does, as the two are never drawn together.
static const Rect RAIL_FRAME{20, 24, 440, 60}, RAIL{91, 42, 351, 26};
static const Rect PROGRESS_FRAME{20, 94, 440, 38}, PROGRESS{89, 107, 353, 12};
static constexpr Color FISH = 0xe5b84f, DANGER{0xc23b2a, 0.9f};

RefinedHud::RefinedHud() : Control("FishingHud") {
    touch = Touch::ignore;
    place({0, 0, 480, 140});
}

void RefinedHud::show_charge(double charge) {
    _mode = Mode::charge;
    _charge = static_cast<float>(charge);
    redraw();
}

void RefinedHud::show_fight(const Fight& fight) {
    _mode = Mode::fight;
    _window = static_cast<float>(fight.window());
    _half_width = static_cast<float>(fight.half_width());
    _fish = static_cast<float>(fight.fish());
    _progress = static_cast<float>(fight.progress());
    _danger = static_cast<float>(fight.danger());
    _is_matched = fight.is_matched();
    redraw();
}

void RefinedHud::show_nothing() {
    // Called in every frame without a cast or fight, so it redraws only when there was something
    // to take away.
    if (std::exchange(_mode, Mode::nothing) != Mode::nothing) redraw();
}

void RefinedHud::draw(Canvas& canvas) {
    if (_mode == Mode::charge) _draw_charge(canvas);
    if (_mode == Mode::fight) _draw_fight(canvas);
}

static void round_box(Canvas& canvas, Rect place, Color color, float corner) {
    // Leaves out a box without width, which fill_groove counts on: a fill of 1.5 units would give
    // its shine a width of -0.5.
    if (place.size.x > 0) canvas.box(place, Box::flat(color, Color::CLEAR, 0, corner));
}

static void fill_groove(Canvas& canvas, Rect groove, float share, Color color, Color shine) {
    const float width = groove.size.x * share;
    round_box(canvas, {groove.position, {width, groove.size.y}}, color, 4);
    round_box(canvas, {groove.position + Point{1, 1}, {width - 2, 3}}, shine, 2);
}

void RefinedHud::_draw_charge(Canvas& canvas) const {
    canvas.picture(Pictures::get("angling/control_frame"), CHARGE_FRAME);
    fill_groove(canvas, CHARGE, _charge, 0xad8a47, 0xd8bc75);
    // Centred on the end of the fill and 3 units taller than the groove on either side; at a
    // charge of 0 it stands at the left end.
    round_box(canvas, {CHARGE.left() + CHARGE.size.x * _charge - 1, CHARGE.top() - 3, 2, 26}, 0xede5bb, 1);
}

static void draw_fish(Canvas& canvas, Point at) {
    canvas.polygon({at + Point{-8, 0}, at + Point{-19, -8}, at + Point{-19, 8}}, FISH);
    canvas.polygon({at + Point{-4, -4}, at + Point{-2, -10}, at + Point{6, -5}}, FISH);
    canvas.ellipse(at, {12.8f, 6.8f}, FISH);
}

void RefinedHud::_draw_fight(Canvas& canvas) const {
    canvas.picture(Pictures::get("angling/control_frame"), RAIL_FRAME);
    // Cut off at the ends of the rail: a window at 0.1 with a half width of 0.15 starts at 91, not
    // before it, and ends at 0.25 of the rail, at 178.75.
    const float from = RAIL.left() + RAIL.size.x * std::max(0.f, _window - _half_width);
    const float to = RAIL.left() + RAIL.size.x * std::min(1.f, _window + _half_width);
    // Outside the window it gets free.
    canvas.rectangle({RAIL.position, {from - RAIL.left(), RAIL.size.y}}, DANGER.faded(_danger));
    // Both red parts grow stronger with the danger, and one has no width when the window touches
    // its end.
    canvas.rectangle({to, RAIL.top(), RAIL.right() - to, RAIL.size.y}, DANGER.faded(_danger));
    canvas.box({from, RAIL.top(), to - from, RAIL.size.y},
               Box::flat(_is_matched ? Color(0x80aa73, 0.64f) : Color(0x608065, 0.55f),
                         Color(0xc4d6a6, 0.67f), 1, 4));
    // Drawn after the window, so that the fish stays visible on top of it.
    draw_fish(canvas, {RAIL.left() + RAIL.size.x * _fish, RAIL.center().y});

    canvas.picture(Pictures::get("angling/progress_frame"), PROGRESS_FRAME);
    fill_groove(canvas, PROGRESS, _progress, 0x6d8d59, 0xadc28a);
    // Unlike the charge, an empty bar gets no mark at its start.
    if (_progress > 0)
        round_box(canvas, {PROGRESS.left() + PROGRESS.size.x * _progress - 1, PROGRESS.top() - 1, 2, 14},
                  0xd4dfb3, 1);
}
