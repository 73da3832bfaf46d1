/*
 * Draws the prompt for a swipe or a lift, or the praise after it, from a copy of the skill's
 * state. show() takes that copy, moves the pulse on and decides whether anything is visible;
 * draw() reads only what show() has left. The ring holds either a tick or an arrow with its
 * countdown, with two lines of words below.
 */
#include "screens/fishing/direction_prompt.h"

#include "base/space.h"
#include "base/text.h"

using Way = DirectionSkill::Way;

static constexpr Color GOLD = 0xf4ca62, LIGHT_GOLD = 0xfff1b1, GREEN = 0xb2ed9c, INK{0x102b2d, 0.95f};
static constexpr Size ROOM{360, 160};
static constexpr Point MIDDLE{ROOM.x / 2, 56};
static constexpr float RING = 51;

struct Words {
    const char *asked, *explained;
};
static Words words_for(const DirectionSkill& skill) {
    // Praise is checked first, because it replaces the instruction whatever the way is.
    if (skill.is_praising()) return {"漂亮！+10", "收线进度增加"};
    switch (skill.way()) {
        case Way::right:
            return {"向右滑 →", "按住下方圆钮，向箭头方向滑动"};
        case Way::left:
            return {"← 向左滑", "按住下方圆钮，向箭头方向滑动"};
        default:
            return {"向上提住 ↑", "按住下方圆钮上提，保持约半秒"};
    }
}

DirectionPrompt::DirectionPrompt() : Control("FishingDirectionPrompt") {
    touch = Touch::ignore;
    set_visible(false);
}

void DirectionPrompt::show(const DirectionSkill& skill, double seconds) {
    // Compared before _skill is overwritten below. A new way, or the start or end of asking,
    // restarts the pulse from its middle size; otherwise it runs on.
    const bool is_new = skill.is_asking() != _skill.is_asking() || skill.way() != _skill.way();
    _pulse_time = is_new ? 0 : _pulse_time + seconds;
    _skill = skill;
    set_visible(skill.is_asking() || skill.is_praising());
    if (visible()) redraw();
}

static void write(Canvas& canvas, const std::string& text, Rect room, float size, Color color) {
    const TextLayout line(text, Font{size, true});
    const Point at = room.center() - line.size() / 2;
    canvas.text_outline(line, at, INK, 2.5f);
    canvas.text(line, at, color);
}

void DirectionPrompt::draw(Canvas& canvas) {
    // Swings between 0.965 and 1.035, 1.8 times a second.
    const float pulse = 1 + 0.035f * static_cast<float>(std::sin(2 * PI * 1.8 * _pulse_time));
    canvas.disc(MIDDLE, RING, Color(0x102b2d, 0.46f));
    canvas.arc(MIDDLE, RING, 0, 2 * PI, INK, 9);
    if (_skill.is_praising()) {
        canvas.arc(MIDDLE, RING, 0, 2 * PI, GREEN, 5);
        const std::array<Point, 3> mark{MIDDLE + Point{-23, 0} * pulse, MIDDLE + Point{-6, 18} * pulse,
                                        MIDDLE + Point{28, -22} * pulse};
        // The dark stroke is 7 units wider and drawn first, which leaves a rim of 3.5 on either
        // side of the green.
        canvas.polyline(mark, INK, 16);
        canvas.polyline(mark, GREEN, 9);
    } else {
        // The share of time left, as an arc from the top of the ring: full at the start, and down
        // to the bottom when half is left.
        const auto left = static_cast<float>(_skill.remaining() / DirectionSkill::CUE_SECONDS);
        canvas.arc(MIDDLE, RING, -PI / 2, -PI / 2 + 2 * PI * left, GOLD, 5);
        _draw_arrow(canvas, pulse);
        _draw_numbers(canvas);
    }
    const Words words = words_for(_skill);
    write(canvas, words.asked, {0, 109, ROOM.x, 32}, 25, _skill.is_praising() ? GREEN : LIGHT_GOLD);
    write(canvas, words.explained, {0, 141, ROOM.x, 19}, 15, LIGHT_GOLD);
}

void DirectionPrompt::_draw_arrow(Canvas& canvas, float pulse) const {
    static constexpr std::array<Point, 7> ARROW{
        {{-29, -11}, {7, -11}, {7, -27}, {35, 0}, {7, 27}, {7, 11}, {-29, 11}}};
    // The arrow is defined pointing right. Since y grows downwards, -PI / 2 turns it up.
    const float turn = _skill.way() == Way::right ? 0 : _skill.way() == Way::left ? PI : -PI / 2;
    const auto draw_one = [&](Point at, float scale, Color color) {
        canvas.save();
        canvas.transform(Transform::moved(at) * Transform::turned(turn) * Transform::scaled({scale, scale}));
        canvas.polygon(ARROW, color);
        canvas.restore();
    };
    // A larger dark copy, two units lower, goes beneath the gold one as its outline.
    draw_one(MIDDLE + Point{0, 2}, 1.18f * pulse, INK);
    draw_one(MIDDLE, pulse, GOLD);
    canvas.save();
    canvas.transform(Transform::moved(MIDDLE) * Transform::turned(turn) * Transform::scaled({pulse, pulse}));
    canvas.line({-24, -6}, {7, -6}, LIGHT_GOLD, 3);
    canvas.restore();
}

void DirectionPrompt::_draw_numbers(Canvas& canvas) const {
    // Rounded up, so that 0.41 seconds reads 0.5 and zero appears only at the end. The tiny
    // subtraction keeps a value such as 12.000000000000002 tenths from jumping to 13.
    const double tenths = std::ceil(_skill.remaining() * 10 - 0.000001) / 10;
    canvas.box({MIDDLE.x + 66, 34, 102, 31}, Box::flat(Color(0x102b2d, 0.6f), Color::CLEAR, 0, 6));
    // With nothing left, the rounding yields negative zero; std::max returns its first argument
    // for equal values, so the text has no minus sign.
    write(canvas, format_text("%.1f 秒", std::max(0.0, tenths)), {MIDDLE.x + 65, 30, 104, 38}, 22,
          LIGHT_GOLD);
    // Only the upward way is held, so only it has a progress bar: half lifted fills 46 of the 92
    // units.
    if (_skill.way() != Way::up) return;
    const auto lifted = static_cast<float>(_skill.lifted());
    canvas.box({MIDDLE.x + 71, 75, 92, 7}, Box::flat(INK, Color::CLEAR, 0, 3));
    if (lifted > 0) canvas.box({MIDDLE.x + 71, 75, 92 * lifted, 7}, Box::flat(GREEN, Color::CLEAR, 0, 3));
    write(canvas, format_text("提住 %d%%", rounded(lifted * 100)), {MIDDLE.x + 65, 85, 104, 25}, 15,
          LIGHT_GOLD);
}
