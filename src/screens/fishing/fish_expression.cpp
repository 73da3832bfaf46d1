/*
 * Draws a face for the fish's mood beside the end of the line, with a thin thread joining the two;
 * show() stores the mood and places the control, and draw() picks the picture.
 */
#include "screens/fishing/fish_expression.h"

static constexpr Size FACE{80, 72};
static constexpr Point BESIDE_LINE{25, -70}, BEHIND_TAIL{12, 52};

FishExpression::FishExpression() : Control("FishMood") {
    touch = Touch::ignore;
    set_visible(false);
}

void FishExpression::show(Fight::Mood mood, Point line_end) {
    const Point beside = line_end + BESIDE_LINE;
    const Point at{std::round(std::clamp(beside.x, 20.f, 385.f)),
                   std::round(std::clamp(beside.y, 220.f, 590.f))};
    set_visible(true);
    place({at, FACE});
    _mood = mood;
    // Taken after clamping, so the thread still meets the line: an end at (400, 250) puts the face
    // at (385, 220) and gives (15, 30).
    _line_end = line_end - at;
    redraw();
}

static const char* picture_of(Fight::Mood mood) {
    switch (mood) {
        case Fight::Mood::struggling:
            return "angling/face_struggling";
        case Fight::Mood::tired:
            return "angling/face_tired";
        case Fight::Mood::escaping:
            return "angling/face_escaping";
        default:
            return "angling/face_cruising";
    }
}

void FishExpression::draw(Canvas& canvas) {
    canvas.line(_line_end, BEHIND_TAIL, Color(0xe8e2c9, 0.5f), 1);
    canvas.picture(Pictures::get(picture_of(_mood)), {{}, FACE});
}
