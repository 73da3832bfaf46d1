/*
 * Draws a fish's face from tables of coloured rectangles on a coarse grid, in two alternating
 * pictures for each mood. show picks the mood and starts at the first picture; advance counts time
 * and flips between the two; draw picks the tables for the mood and lays them over each other from
 * back to front. Within a table and between tables alike, later patches cover earlier ones, so
 * their order is part of the drawing.
 */
#include "screens/fishing/pixel_expression.h"

#include <span>

using Mood = Fight::Mood;

namespace {

// All tables count in these squares; the least size of 80 x 72 makes a grid of 40 x 36.
constexpr float SQUARE = 2;
constexpr Color OUT = 0x152e2b, DEEP = 0x67533d, GOLD = 0xb58e55, LIGHT = 0xddbc7d, BELLY = 0xeed8a4;
constexpr Color FIN = 0xb17a4e, FIN_DARK = 0x80573f, EYE = 0xfff0cd, LID = 0xcfb87e, TONGUE = 0xa65f48;
constexpr Color TONGUE_SHINE = 0xcb8960, CHEEK = 0xb76e4f, ANGER = 0xcb8b60, WATER = 0x81b6b3;

// In squares.
struct Patch {
    int x, y, width, height;
    Color color;
};

// The first nine patches form a dark silhouette, and the lighter ones on top leave its rim
// showing. In row 20 the dark runs from x = 7 to 34 and the gold from 9 to 32, so two squares of
// outline remain on either side.
constexpr Patch BODY[] = {
    {15, 6, 12, 1, OUT},  {12, 7, 18, 2, OUT},      {10, 9, 22, 3, OUT},    {8, 12, 26, 5, OUT},
    {7, 17, 28, 6, OUT},  {9, 23, 26, 4, OUT},      {12, 27, 21, 3, OUT},   {16, 30, 13, 2, OUT},
    {20, 32, 7, 1, OUT},  {14, 8, 14, 2, LIGHT},    {12, 10, 18, 3, GOLD},  {10, 13, 22, 5, GOLD},
    {9, 18, 24, 5, GOLD}, {11, 23, 22, 4, LIGHT},   {14, 27, 17, 2, BELLY}, {18, 29, 9, 2, BELLY},
    {11, 23, 4, 3, DEEP}, {12, 16, 2, 1, FIN_DARK}, {13, 17, 2, 1, LIGHT},  {17, 19, 2, 6, FIN_DARK},
};
constexpr Patch CALM_TAIL[] = {
    {2, 13, 4, 11, OUT}, {5, 16, 5, 6, OUT}, {3, 14, 2, 9, FIN}, {6, 17, 4, 4, FIN_DARK}};
constexpr Patch TAIL_ROOT[] = {{6, 18, 5, 2, GOLD}};
constexpr Patch BACK_FIN[] = {{15, 3, 10, 4, OUT}, {18, 2, 5, 2, OUT}, {17, 4, 7, 3, FIN}};
constexpr Patch ANGRY_FINS[] = {{3, 10, 5, 13, OUT}, {4, 11, 3, 11, FIN},  {14, 3, 2, 4, OUT},
                                {18, 2, 2, 5, OUT},  {22, 2, 2, 5, OUT},   {26, 3, 2, 4, OUT},
                                {15, 5, 11, 2, FIN}, {16, 5, 9, 1, LIGHT}, {1, 20, 11, 6, OUT},
                                {2, 21, 9, 4, FIN},  {34, 16, 5, 8, OUT},  {35, 17, 3, 6, FIN}};
constexpr Patch LIMP_FINS[] = {
    {11, 26, 5, 7, OUT}, {12, 27, 3, 5, FIN}, {31, 27, 3, 6, OUT}, {32, 28, 1, 4, FIN}};
constexpr Patch CALM_FINS[] = {
    {8, 24, 6, 5, OUT}, {9, 25, 4, 3, FIN}, {33, 20, 5, 5, OUT}, {34, 21, 3, 3, FIN}};

struct Look {
    Patch left, right;  // eyes
    // How far the pupil stands from the left edge of its eye. It is three squares wide, so the
    // offset must lie between 1 and width - 4 to keep it within the rim.
    int look_left, look_right;
    // Spans own nothing, so they must point at tables that last, like the constants below.
    std::span<const Patch> brows, mouth, extras;
};
constexpr Patch LEVEL_BROWS[] = {{13, 10, 6, 1, FIN_DARK}, {25, 9, 6, 1, FIN_DARK}};
constexpr Patch SMILE[] = {
    {22, 24, 2, 1, OUT}, {24, 25, 6, 1, OUT}, {30, 24, 2, 1, OUT}, {24, 26, 6, 1, BELLY}};
constexpr Patch BUBBLE[] = {{35, 5, 3, 3, WATER}, {36, 6, 1, 1, EYE}};
constexpr Patch ANGRY_BROWS[] = {
    {12, 9, 4, 2, OUT}, {16, 11, 5, 2, OUT}, {29, 8, 4, 2, OUT}, {24, 10, 5, 2, OUT}};
constexpr Patch SHOUT[] = {{22, 23, 10, 7, FIN_DARK}, {21, 24, 12, 5, FIN_DARK},    {22, 24, 10, 5, OUT},
                           {24, 27, 6, 2, TONGUE},    {25, 27, 3, 1, TONGUE_SHINE}, {22, 29, 10, 1, BELLY}};
constexpr Patch TEMPER[] = {{30, 3, 3, 2, ANGER},
                            {35, 3, 3, 2, ANGER},
                            {30, 8, 3, 2, ANGER},
                            {35, 8, 3, 2, ANGER},
                            {13, 22, 3, 1, CHEEK}};
constexpr Patch LASHES[] = {{0, 6, 3, 1, LIGHT}, {0, 28, 4, 1, LIGHT}};  // on every second picture
constexpr Patch HEAVY_LIDS[] = {{13, 13, 7, 4, GOLD}, {14, 14, 4, 1, LIGHT}, {13, 17, 7, 1, OUT},
                                {25, 12, 7, 4, GOLD}, {26, 13, 4, 1, LIGHT}, {25, 16, 7, 1, OUT}};
constexpr Patch FROWN[] = {{24, 25, 5, 1, OUT}, {22, 26, 2, 1, OUT}, {29, 26, 2, 1, OUT}};
constexpr Patch DROP[] = {{36, 14, 2, 3, WATER}, {3, 8, 1, 1, GOLD}, {6, 6, 1, 1, GOLD}};
constexpr Patch RAISED_BROWS[] = {{12, 7, 6, 1, OUT}, {26, 6, 6, 1, OUT}};
constexpr Patch GASP[] = {{24, 22, 7, 11, FIN_DARK}, {23, 23, 9, 9, FIN_DARK},     {24, 23, 7, 9, OUT},
                          {25, 30, 5, 2, TONGUE},    {26, 30, 2, 1, TONGUE_SHINE}, {24, 32, 7, 1, BELLY}};
constexpr Patch FLIGHT_LINES[] = {
    {36, 4, 2, 4, WATER}, {0, 12, 4, 1, LIGHT}, {0, 18, 6, 1, LIGHT}, {0, 24, 4, 1, LIGHT}};

const Look& look_of(Mood mood) {
    // Static, because a reference to it is handed out.
    static constexpr Look CRUISING{
        {12, 12, 9, 9, EYE}, {24, 11, 9, 9, EYE}, 5, 4, LEVEL_BROWS, SMILE, BUBBLE};
    static constexpr Look STRUGGLING{
        {12, 12, 9, 8, EYE}, {24, 11, 9, 8, EYE}, 5, 2, ANGRY_BROWS, SHOUT, TEMPER};
    static constexpr Look TIRED{{12, 13, 9, 8, EYE}, {24, 12, 9, 8, EYE}, 4, 3, HEAVY_LIDS, FROWN, DROP};
    static constexpr Look ESCAPING{{11, 10, 10, 11, EYE}, {24, 9, 10, 11, EYE}, 2, 2, RAISED_BROWS, GASP,
                                   FLIGHT_LINES};
    switch (mood) {
        case Mood::struggling:
            return STRUGGLING;
        case Mood::tired:
            return TIRED;
        case Mood::escaping:
            return ESCAPING;
        // Cruising comes here, as would any mood without a look of its own.
        default:
            return CRUISING;
    }
}

// Seconds for which one picture stands; tired and cruising share the slowest beat.
double beat_of(Mood mood) { return mood == Mood::struggling ? 0.16 : mood == Mood::escaping ? 0.2 : 0.65; }

// Shifts the whole table down by a number of squares, or up when it is negative.
void paint(Canvas& canvas, std::span<const Patch> patches, int lower = 0) {
    for (const Patch& patch : patches)
        canvas.rectangle(
            Rect(Point(patch.x, patch.y + lower) * SQUARE, Size(patch.width, patch.height) * SQUARE),
            patch.color);
}

void paint_eye(Canvas& canvas, const Patch& eye, int look) {
    const int x = eye.x, y = eye.y, width = eye.width, height = eye.height;
    // Two crossing dark rectangles give an outline without corners; then come the white, the
    // pupil, its glint and the lower lid. For an eye at (12, 12) of 9 x 9 with a look of 5, the
    // pupil covers x 17 to 19 and y 15 to 19, and the lid then hides part of its last row.
    const Patch parts[] = {{x + 1, y, width - 2, height, OUT},
                           {x, y + 1, width, height - 2, OUT},
                           {x + 1, y + 1, width - 2, height - 2, EYE},
                           {x + look, y + 3, 3, height - 4, OUT},
                           {x + look, y + 3, 1, 1, EYE},
                           {x + 2, y + height - 2, width - 4, 1, LID}};
    paint(canvas, parts);
}

}  // namespace

PixelExpression::PixelExpression() : Control("PixelMood") {
    touch = Touch::ignore;
    set_least_size({80, 72});
}

void PixelExpression::show(Mood mood) {
    // May be called on every step: as long as the mood stays the same, the beat runs on.
    if (std::exchange(_mood, mood) == mood) return;
    _clock = _frame = 0;
    redraw();
}

void PixelExpression::advance(double seconds) {
    if (!on_screen()) return;
    // The cap is shorter than the shortest beat, so even after a long pause a call flips the
    // picture at most once.
    _clock += std::min(seconds, 0.05);
    const double beat = beat_of(_mood);
    if (_clock < beat) return;
    // Keeps what is left over, so the rhythm does not drift: 0.15 + 0.05 passes a beat of 0.16 and
    // leaves 0.04.
    _clock = std::fmod(_clock, beat);
    _frame = 1 - _frame;
    redraw();
}

void PixelExpression::draw(Canvas& canvas) {
    const bool is_angry = _mood == Mood::struggling, is_tired = _mood == Mood::tired;
    const bool leaps = _mood == Mood::escaping && _frame == 1;
    const Look& look = look_of(_mood);
    canvas.save();
    // The whole fish jumps one square up and to the right on the second picture of an escape; a
    // tired one hangs one square low.
    canvas.transform(Transform::moved(Point(leaps ? 1 : 0, leaps ? -1 : is_tired ? 1 : 0) * SQUARE));
    // The angry fins bring their own shapes for the tail and the back, so the calm ones are left
    // out.
    if (!is_angry) {
        paint(canvas, CALM_TAIL, _frame);
        paint(canvas, TAIL_ROOT);
        paint(canvas, BACK_FIN, is_tired ? 3 : 0);
    }
    paint(canvas,
          is_angry   ? std::span<const Patch>(ANGRY_FINS)
          : is_tired ? LIMP_FINS
                     : CALM_FINS,
          leaps ? -1 : 0);
    // Comes after the tail and fins, so that it covers their roots.
    paint(canvas, BODY);
    paint_eye(canvas, look.left, look.look_left);
    paint_eye(canvas, look.right, look.look_right);
    // Has to follow the eyes: the tired look puts its heavy lids here, and they cover the upper
    // part of each eye.
    paint(canvas, look.brows);
    paint(canvas, look.mouth);
    paint(canvas, look.extras);
    if (is_angry && _frame == 1) paint(canvas, LASHES);
    canvas.restore();
}
