/*
 * Paints one sheet of canvas samples at fixed places, then adds a row of picture controls below
 * it. draw_shapes() calls one function for each group, and all of them share the sheet's
 * coordinates, so a sample that is moved or enlarged can run into a neighbour. Where a group
 * clips, turns, fades or changes the blending, it does so between save() and restore(), or
 * everything painted later would inherit the change.
 */
#include "drawings.h"

#include <numbers>

#include "engine/containers.h"
#include "engine/label.h"
#include "engine/painted.h"
#include "engine/picture_view.h"

// A full circle in radians. As y grows downward, -TURN / 4 points straight up and TURN / 4
// straight down.
static constexpr float TURN = 2 * std::numbers::pi_v<float>;
static const Color BRASS = 0xd9b679, PAPER = 0xeeeede, RUST = 0xa8442f, LEAF = 0x5d8a3c, WATER = 0x4f86a8;

static void boxes(Canvas& canvas) {
    canvas.box({14, 14, 100, 60}, Box::flat(0x32443a, BRASS, 1, 8));
    Box tab = Box::flat(0x4a3224, BRASS, 0, 0);
    tab.corners = {14, 14, 0, 0};
    tab.border_width = {1, 3, 1, 0};
    canvas.box({124, 14, 100, 60}, tab);
    Box card = Box::flat(PAPER, Color::CLEAR, 0, 10);
    card.shadow = Color::BLACK.faded(0.6f);
    card.shadow_size = 10;
    card.shadow_offset = {0, 4};
    canvas.box({238, 14, 96, 56}, card);
    // The fill is mostly transparent, so it also shows what the shadow does beneath the box and
    // not just around it.
    Box veil = Box::flat(WATER.faded(0.3f), WATER.faded(0.8f), 4, 20);
    veil.shadow = Color(0xf6cf6a, 0.8f);
    veil.shadow_size = 8;
    canvas.box({354, 14, 110, 56}, veil);

    for (int at = 0; at < 10; ++at) {  // abutting, at places between the pixels: no seams
        // The step equals the width, so edges fall at 14, 24.3, 34.6 and so on. In the upper row
        // of one colour a gap would show as a line; the lower row alternates colours to show how a
        // shared pixel is mixed.
        float x = 14 + 10.3f * static_cast<float>(at);
        canvas.rectangle({x, 86, 10.3f, 12}, RUST);
        canvas.rectangle({x, 98, 10.3f, 12}, at % 2 ? RUST : BRASS);
    }
    canvas.rectangle({124, 86, 60, 24}, BRASS, 1);
    canvas.rectangle({190, 86, 34, 24}, BRASS, 4);
    // Steps of 2.2 put lines of the same width at different fractions of a pixel, where uneven
    // smoothing would show.
    for (int at = 0; at < 12; ++at)
        canvas.line({238, 86 + 2.2f * static_cast<float>(at)}, {334, 86 + 2.2f * static_cast<float>(at)},
                    PAPER, 1);
}

static void rounds(Canvas& canvas) {
    canvas.disc({34, 144}, 20, LEAF);
    canvas.disc({62, 130}, 4, BRASS);
    canvas.disc({62, 144}, 2, BRASS);
    canvas.disc({62, 154}, 1, BRASS);
    canvas.ellipse({108, 144}, {34, 14}, WATER);
    canvas.arc({170, 144}, 18, 0, TURN, BRASS, 2);
    canvas.arc({216, 144}, 16, -TURN / 4, TURN / 3, RUST, 6);
    canvas.arc({262, 144}, 16, -TURN / 4, TURN / 8, LEAF, 6);
    canvas.arc({306, 144}, 18, 0, TURN, PAPER, 0.6f);
}

static void lines(Canvas& canvas) {
    canvas.polyline({{330, 160}, {345, 130}, {352, 150}, {371, 126}, {380, 158}, {398, 122}, {402, 159}},
                    BRASS, 1.5f);
    canvas.polyline({{414, 126}, {436, 160}, {446, 130}, {462, 150}}, WATER.faded(0.5f), 8);
    // Twelve spokes, 30 degrees apart, each thicker than the last: spoke 3 points straight down
    // with a width of 1.1, and the last is 2.7 wide. They start 6 from the middle so that they
    // don't run together there.
    for (int at = 0; at < 12; ++at) {
        float angle = TURN * static_cast<float>(at) / 12;
        Point way{std::cos(angle), std::sin(angle)};
        canvas.line(Point{44, 204} + way * 6, Point{44, 204} + way * 28, PAPER,
                    0.5f + 0.2f * static_cast<float>(at));
    }
    canvas.dashed({90, 184}, {190, 184}, BRASS, 1, 6, 4);
    canvas.dashed({90, 194}, {190, 224}, BRASS, 2, 8, 5);
    canvas.polyline({{206, 184}, {246, 184}, {246, 224}, {206, 224}}, LEAF, 1, true);
    canvas.polyline({{212, 218}, {212, 208}, {222, 208}, {222, 198}, {232, 198}, {232, 190}, {240, 190}},
                    RUST, 3);
}

// Ten points, by turns on the outer and the inner radius. Subtracting a quarter turn puts the
// first tip at the top: for center (284, 206) and size 24 it is (284, 182), and the inner points
// lie 10.08 from the center.
static std::vector<Point> star(Point center, float size) {
    std::vector<Point> points;
    for (int at = 0; at < 10; ++at) {
        float angle = TURN * (static_cast<float>(at) / 10 - 0.25f), reach = at % 2 ? size * 0.42f : size;
        points.push_back(center + Point{std::cos(angle), std::sin(angle)} * reach);
    }
    return points;
}

static void polygons(Canvas& canvas) {
    canvas.polygon(star({284, 206}, 24), BRASS);
    canvas.polygon(star({320, 192}, 8), BRASS.faded(0.5f));
    canvas.polygon({{312, 214}, {330, 214}, {330, 206}, {346, 218}, {330, 230}, {330, 222}, {312, 222}},
                   PAPER);
    // A comb with three teeth. Like the stars and the arrow it is concave, so a fill that simply
    // fans out from one corner would cover the gaps.
    canvas.polygon({{356, 184},
                    {404, 184},
                    {404, 226},
                    {396, 226},
                    {396, 194},
                    {388, 194},
                    {388, 226},
                    {380, 226},
                    {380, 194},
                    {372, 194},
                    {372, 226},
                    {364, 226},
                    {364, 194},
                    {356, 194}},
                   WATER);
    canvas.triangle({Point{414, 226}, Point{440, 182}, Point{466, 226}},
                    {Color(0xff0000), Color(0x00ff00), Color(0x0000ff)});
}

static void pictures(Canvas& canvas) {
    float x = 14;
    // x runs on through all three pictures and their four scales, so the length of the row depends
    // on the sizes of the pictures.
    for (const char* key : {"items/rice", "items/egg", "animals/chicken_adult_01"}) {
        Picture picture = Pictures::get(key);
        for (float scale : {0.5f, 0.75f, 1.f, 1.25f}) {
            canvas.picture(picture, {{x, 240}, picture.size() * scale});
            x += picture.size().x * scale + 2;
        }
    }
    Picture big = Pictures::get("items/crate_lv3");
    canvas.save();
    // The rightmost step acts first: scale, turn, then move. The picture is drawn around the
    // origin, from -42 to 43, so it turns about its own middle, which lands at (70, 380).
    canvas.transform(Transform::moved({70, 380}) * Transform::turned(0.3f) * Transform::scaled({1.2f, 1.2f}));
    canvas.picture(big, {-42, -42, 85, 85});
    canvas.restore();
    x = 140;
    for (int quarter = 0; quarter < 4; ++quarter, x += 44)
        canvas.picture(Pictures::get("items/crowbar"), {x, 350, 40, 19}, Color::WHITE, {.quarters = quarter});
    canvas.picture(big, {140, 390, 40, 40}, Color::WHITE, {.mirrored = true});
    canvas.picture(big, {184, 390, 40, 40}, Color::WHITE, {.flipped = true});
    // The colour multiplies the picture: factors above 1 brighten it, and in the next line an
    // alpha below 1 lets the ground show through.
    canvas.picture(big, {228, 390, 40, 40}, Color(1.8f, 1.8f, 1.8f, 1), {});
    canvas.picture(big, {272, 390, 40, 40}, Color(1, 0.4f, 0.4f, 0.6f), {});
}

// A small picture in nine parts: a wooden frame with a pattern that shows where parts are stretched.
static Picture frame_picture() {
    Pixels pixels(12, 12);
    for (int y = 0; y < 12; ++y) {
        for (int x = 0; x < 12; ++x) {
            // Distance to the nearest side, from 0 at the rim to 5 in the middle. Pixel (3, 9)
            // gives min(3, 9, 8, 2) = 2, the third ring.
            int edge = std::min({x, y, 11 - x, 11 - y});
            Color color = edge == 0   ? Color(0x2b1d18)
                          : edge == 1 ? BRASS
                          : edge == 2 ? Color(0x6f4a2f)
                                      : Color(0x4a3224);
            // The corners are 4 by 4 pixels, the same 4 that states() passes to Box::textured().
            // In each, only one pixel has edge 3, such as (3, 3), and it becomes a brass dot that
            // would look smeared if a corner were stretched.
            bool corner = (x < 4 || x > 7) && (y < 4 || y > 7);
            if (corner && edge == 3) color = BRASS;
            if ((x == 0 || x == 11) && (y == 0 || y == 11)) color = Color::CLEAR;
            pixels.set(x, y, color);
        }
    }
    return Picture(std::move(pixels));
}

static void states(Canvas& canvas) {
    Box frame = Box::textured(frame_picture(), 4);
    canvas.box({330, 340, 60, 40}, frame);
    canvas.box({396, 340, 70, 90}, frame);
    canvas.box({330, 390, 60, 12}, frame);
    // Only 6 wide, less than the 8 that two corners take, so this box shows what happens when the
    // frame doesn't fit.
    canvas.box({330, 410, 6, 20}, frame);

    canvas.save();
    // Set before the transform, so the clip stays upright while the box inside it turns. The disc
    // is centered on a corner of the clip, which leaves a quarter of it visible.
    canvas.clip({14, 450, 60, 60});
    canvas.disc({14, 450}, 50, LEAF);
    canvas.transform(Transform::moved({60, 490}) * Transform::turned(0.5f));
    canvas.box({-20, -20, 40, 40}, Box::flat(RUST, PAPER, 2, 6));
    canvas.restore();
    canvas.rectangle({14, 450, 60, 60}, PAPER.faded(0.3f), 1);

    canvas.save();
    // Overlaps add up instead of covering: where all three discs meet, 802000 + 008020 + 200080
    // adds an even grey of a0a0a0.
    canvas.add_light(true);
    canvas.disc({110, 470}, 22, Color(0x802000));
    canvas.disc({130, 470}, 22, Color(0x008020));
    canvas.disc({120, 488}, 22, Color(0x200080));
    canvas.restore();

    canvas.save();
    canvas.fade(0.5f);
    canvas.tint(Color(1, 0.8f, 0.5f, 1));
    canvas.box({160, 450, 60, 60}, Box::flat(PAPER, RUST, 3, 30));
    canvas.restore();

    canvas.save();
    canvas.transform(Transform::moved({260, 480}) * Transform::turned(0.35f));
    Box card = Box::flat(PAPER, BRASS, 2, 6);
    card.shadow = Color::BLACK.faded(0.7f);
    card.shadow_size = 6;
    card.shadow_offset = {4, 4};
    canvas.box({-24, -24, 48, 48}, card);
    canvas.rectangle({-16, -16, 32, 10}, RUST);
    canvas.restore();
}

static void water(Canvas& canvas) {
    Pixels waves(120, 60);
    // Light blocks 6 wide and 3 high, two in every seven. Every three rows the pattern shifts
    // right by 12 pixels: rows 0 to 2 are light at x 0 to 11, rows 3 to 5 at 12 to 23. Elsewhere
    // darker bands repeat every nine rows.
    for (int y = 0; y < 60; ++y) {
        for (int x = 0; x < 120; ++x)
            waves.set(x, y, (x / 6 + y / 3 * 5) % 7 < 2 ? 0x7fb6c9 : y % 9 < 3 ? 0x4f86a8 : 0x2d5470);
    }
    float numbers[] = {2.5f, 2, 0.4f, 0.5f, 0.6f};
    canvas.effect("water", Picture(std::move(waves)), {306, 450, 160, 60}, numbers, {});
}

static void texts(Canvas& canvas) {
    Point at{14, 520};
    for (float size : {10.f, 12.f, 14.f, 16.f, 20.f, 28.f}) {
        TextLayout text("出售 32 个鸡蛋 ¥186.50 ★", Font{size, size == 20});
        canvas.text(text, at, PAPER);
        // Moves on by the measured height, so that lines of different sizes don't overlap.
        at.y += text.size().y;
    }
    TextLayout wrapped("老板娘说，今晚的雨会下到天亮。门口的灯一直亮着，等最后一位客人把伞收好。", Font{15},
                       {.width = 250});
    canvas.text(wrapped, {14, 680}, PAPER.faded(0.8f), 30);

    TextLayout title("月光小店", Font{36, true});
    // The outline goes first, because the letters must cover the part of it that reaches inside
    // them.
    canvas.text_outline(title, {314, 510}, 0x7d2f28, 3);
    canvas.text(title, {314, 510}, 0xf6cf6a);
    // An outline of width 0, set 2 right and 2 down, serves as a plain shadow for the title drawn
    // next.
    canvas.text_outline(title, {316, 562}, Color::BLACK.faded(0.6f), 0);
    canvas.text(title, {314, 560}, PAPER);
    canvas.save();
    canvas.transform(Transform::moved({390, 760}) * Transform::turned(-0.2f) *
                     Transform::scaled({1.3f, 1.3f}));
    canvas.text_line("今日特价 😀🍎", {0, 0}, Font{18}, BRASS, Align::center);
    canvas.restore();
}

static void draw_shapes(Canvas& canvas, Size) {
    // The groups leave a margin of 14 at the left and top. Shifting it away makes the rightmost
    // point, 466, land on 452, the width that build_drawings() reserves.
    canvas.transform(Transform::moved({-14, -14}));
    boxes(canvas);
    rounds(canvas);
    lines(canvas);
    polygons(canvas);
    pictures(canvas);
    states(canvas);
    water(canvas);
    texts(canvas);
}

static void add_frames(Control& page) {
    using enum PictureView::Scaling;
    struct Frame {
        const char* caption;
        PictureView::Scaling scaling;
        Canvas::Turn turn = {};
        Color tint = Color::WHITE;
    };
    static const Frame FRAMES[] = {{"原样", none},
                                   {"拉满", stretched},
                                   {"竖放", fitted, {.quarters = 1}},
                                   {"铺满", covering},
                                   {"镜中的那一根", fitted, {.mirrored = true}, 0x7fb6c9}};
    auto& row = page.add<Row>(8.f);
    for (const Frame& frame : FRAMES) {
        auto& column = row.add<Column>(4.f);
        column.across = Fit::expand();
        auto& picture = column.add<Panel>(Box::flat(0x26312d, 0x59605c, 1, 0, 1))
                            .add<PictureView>(Pictures::get("items/crowbar"));
        picture.set_scaling(frame.scaling);
        picture.set_turn(frame.turn);
        picture.set_tint(frame.tint);
        // Only the height is fixed. The width comes from the column's equal share of the row, so
        // each way of scaling gets a frame of the same shape.
        picture.set_least_size({0, 84});
        auto& caption = column.add<Label>(frame.caption, Font{13});
        caption.align = Align::center;
        caption.wrap(1);
    }
}

void build_drawings(Control& page) {
    auto& column = page.add<Column>(12.f);
    column.add<Center>().add<Painted>(draw_shapes).set_least_size({452, 780});
    add_frames(column);
}
