/*
 * Draws the reel under the thumb and keeps what it should look like: angle, charge, use, pull and
 * absence. Each setter stores its value and asks for a redraw only if it differs from the last, so
 * all of them can be called every frame. The plate itself comes from ThumbPlate; the face and the
 * ring are painted here around MIDDLE.
 */
#include "screens/fishing/reel_button.h"

#include "base/space.h"

static constexpr Point MIDDLE{60, 60};
static constexpr float FARTHEST = 48;  // units that the reel can be pulled

RefinedReelButton::RefinedReelButton() : ThumbPlate("FishingReel") { tooltip = "每次抛竿消耗10点体力"; }

void RefinedReelButton::turn(double angle) {
    // Brought to between -PI and PI, so the float stays precise however long he reels: 7 radians
    // become about 0.72.
    const auto turned = static_cast<float>(std::remainder(angle, 2 * PI));
    if (std::exchange(_angle, turned) != turned) redraw();
}

void RefinedReelButton::show_charge(double charge) {
    const auto shown = static_cast<float>(charge);
    if (std::exchange(_charge, shown) != shown) redraw();
}

void RefinedReelButton::show_use(bool is_used) {
    if (std::exchange(_is_used, is_used) != is_used) redraw();
}

void RefinedReelButton::follow(Point thumb) {
    const float way = length(thumb);
    // Shortened along its own direction: a thumb at (60, 80) is 100 away, and the reel goes to
    // (28.8, 38.4). A thumb at rest never gets to the division.
    const Point to = way > FARTHEST ? thumb * (FARTHEST / way) : thumb;
    if (!(std::exchange(_followed, to) == to)) redraw();
}

void RefinedReelButton::set_away(bool away) {
    if (std::exchange(_is_away, away) != away) redraw();
}

void RefinedReelButton::draw(Canvas& canvas) {
    if (_is_away) return;
    canvas.save();
    // Moves the whole plate with the thumb; restore keeps the shift from whatever is drawn next.
    canvas.transform(Transform::moved(_followed));
    ThumbPlate::draw(canvas);
    canvas.restore();
}

static void draw_hole(Canvas& canvas, float middle) {
    constexpr int POINTS = 8;  // of each arc
    constexpr float INNER = 19, OUTER = 30, WIDTH = 0.48f;
    std::array<Point, 2 * POINTS> edge;
    for (int i = 0; i < POINTS; ++i) {
        // Runs from 0.24 radians before the middle to 0.24 after it; POINTS - 1 makes the last
        // point fall on the end.
        const float angle = middle + WIDTH * (static_cast<float>(i) / (POINTS - 1) - 0.5f);
        const Point way{std::cos(angle), std::sin(angle)};
        edge[static_cast<std::size_t>(i)] = MIDDLE + way * OUTER;
        // The inner arc is filled from the back, so that the outline goes out along one arc and
        // home along the other without crossing itself.
        edge[static_cast<std::size_t>(2 * POINTS - 1 - i)] = MIDDLE + way * INNER;
    }
    canvas.polygon(edge, 0x18362e);
    canvas.polyline(edge, 0xd0b77a, 1.1f, true);
}

static void draw_spool(Canvas& canvas) {
    canvas.disc(MIDDLE + Point{0, 2}, 40, 0x142e29);
    canvas.disc(MIDDLE, 39, 0x5b472a);
    canvas.disc(MIDDLE, 37, 0xb99a5d);
    canvas.disc(MIDDLE, 34.5f, 0x907440);
    canvas.arc(MIDDLE, 37, -0.95f * PI, 0.15f * PI, 0xe3cf96, 1.4f);
    canvas.arc(MIDDLE, 35, 0.08f * PI, 0.95f * PI, 0x715c35, 1.4f);
    // Six holes, 60 degrees apart, the first at the top.
    for (int hole = 0; hole < 6; ++hole) draw_hole(canvas, -PI / 2 + static_cast<float>(hole) * PI / 3);
    canvas.disc(MIDDLE, 15, 0x725b35);
    canvas.disc(MIDDLE, 12.5f, 0xc0a36c);
    canvas.arc(MIDDLE, 11, -0.95f * PI, 0.05f * PI, 0xe0c991, 1.1f);
}

static void draw_crank(Canvas& canvas) {
    // Everything here is measured from the axle at 0, 0; the caller has moved and turned the
    // canvas.
    constexpr Point KNOB{29, 25};
    canvas.line({0, 1}, KNOB + Point{0, 1}, 0x403b29, 10);
    canvas.line({}, KNOB, 0xbba16a, 7);
    canvas.line({0, -1.5f}, KNOB - Point{0, 1.5f}, 0xe0c990, 1.4f);
    canvas.disc(KNOB, 7, 0x635135);
    canvas.disc(KNOB, 5.2f, 0xd2b77b);
    Box grip = Box::flat(0x172b26, 0x776448, 1, 5);
    grip.shadow = Color(0x000000, 0.22f);
    grip.shadow_size = 2;
    grip.shadow_offset = {0, 1};
    canvas.box({KNOB + Point{-5, -9}, {13, 24}}, grip);
    canvas.line(KNOB + Point{-2, -5}, KNOB + Point{-2, 9}, 0x4f6050, 1.2f);
}

void RefinedReelButton::draw_face(Canvas& canvas) {
    draw_spool(canvas);
    canvas.save();
    canvas.transform(Transform::moved(MIDDLE) * Transform::turned(_angle));
    draw_crank(canvas);
    canvas.restore();
    // After restore, so the hub covers the crank's inner end and its glint stays put while the
    // crank turns.
    canvas.disc(MIDDLE, 7, 0x816b43);
    canvas.disc(MIDDLE, 5.2f, 0xd7be85);
    canvas.disc(MIDDLE - Point{1, 1}, 2, 0xead7a2);
}

void RefinedReelButton::draw_ring(Canvas& canvas) {
    // Starts at the top and goes clockwise: a charge of 0.25 ends at the right. Neither 0 nor the
    // -1 for none draws anything.
    if (_charge > 0) canvas.arc(MIDDLE, 57, -PI / 2, -PI / 2 + 2 * PI * _charge, 0xdec58d, 2);
}
