#include <gtest/gtest.h>

#include "engine/app.h"

namespace {

const Color RED = 0xff0000, GREEN = 0x00ff00, BLUE = 0x0000ff;

Picture picture_of(int width, int height, Color (*color)(int x, int y), bool crisp = true) {
    Pixels pixels(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) pixels.set(x, y, color(x, y));
    return Picture(std::move(pixels), crisp);
}

bool near(Color a, Color b) {
    return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)}) < 0.012f;
}

const Picture LEFT_IS_RED = picture_of(2, 1, [](int x, int) { return x == 0 ? RED : GREEN; });

}  // namespace

TEST(Drawing, WhatStatesAndShapesDoToAPixel) {
    struct Case {
        const char* name;
        void (*draw)(Canvas&);
        Point at;
        Color color;
    };
    const Case CASES[] = {
        {"clip, also of what is turned",
         [](Canvas& c) {
             c.clip({0, 0, 50, 50});
             c.transform(Transform::moved({50, 50}) * Transform::turned(0.5f));
             c.rectangle({-40, -40, 80, 80}, RED);
         },
         {52, 48},
         Color::BLACK},
        {"restore undoes clip, fade, tint and light",
         [](Canvas& c) {
             c.save();
             c.clip({0, 0, 1, 1});
             c.fade(0.1f);
             c.tint(RED);
             c.add_light(true);
             c.restore();
             c.rectangle({0, 0, 50, 50}, GREEN);
         },
         {20, 20},
         GREEN},
        {"fades multiply",
         [](Canvas& c) {
             c.fade(0.5f);
             c.fade(0.5f);
             c.rectangle({0, 0, 50, 50}, Color::WHITE);
         },
         {20, 20},
         Color(0.25f, 0.25f, 0.25f, 1)},
        {"light adds to what is there",
         [](Canvas& c) {
             c.rectangle({0, 0, 50, 50}, RED);
             c.add_light(true);
             c.rectangle({0, 0, 50, 50}, BLUE.faded(0.5f));
         },
         {20, 20},
         Color(1, 0, 0.5f, 1)},
        {"a tint above 1 lightens",
         [](Canvas& c) {
             c.picture(picture_of(1, 1, [](int, int) { return Color(0x404040); }), {0, 0, 50, 50},
                       {2, 1, 1, 1}, {});
         },
         {20, 20},
         0x804040},
        {"a quarter turns clockwise",
         [](Canvas& c) { c.picture(LEFT_IS_RED, {0, 0, 50, 50}, Color::WHITE, {.quarters = 1}); },
         {25, 5},
         RED},
        {"mirrored before it is turned",
         [](Canvas& c) {
             c.picture(LEFT_IS_RED, {0, 0, 50, 50}, Color::WHITE, {.mirrored = true, .quarters = 1});
         },
         {25, 5},
         GREEN},
        {"the outer parts keep their size",
         [](Canvas& c) {
             c.box({0, 0, 90, 90},
                   Box::textured(picture_of(9, 9,
                                            [](int x, int y) {
                                                return std::min(x, y) < 4 || std::max(x, y) > 4 ? RED : GREEN;
                                            }),
                                 4));
         },
         {5, 5},
         GREEN},
        {"a border covers the fill, each side with its own width",
         [](Canvas& c) {
             Box box = Box::flat(GREEN, RED);
             box.border_width = {10, 0, 0, 0};
             c.box({0, 0, 50, 50}, box);
         },
         {9, 1},
         RED},
        {"nothing lies below a veil's shadowed box",
         [](Canvas& c) {
             Box box = Box::flat(Color::CLEAR);
             box.shadow = RED;
             box.shadow_size = 10;
             c.box({0, 0, 50, 50}, box);
         },
         {25, 48},
         Color::BLACK},
        {"a picture casts a shadow, too",
         [](Canvas& c) {
             Box box = Box::textured(LEFT_IS_RED, {});
             box.shadow = BLUE;
             box.shadow_offset = {0, 20};
             c.box({0, 0, 50, 50}, box);
         },
         {25, 60},
         BLUE},
        {"the notch of a concave polygon",
         [](Canvas& c) { c.polygon({{0, 0}, {50, 0}, {50, 50}, {25, 10}, {0, 50}}, RED); },
         {25, 20},
         Color::BLACK},
        {"a joint of a veil is painted once",
         [](Canvas& c) { c.polyline({{0, 0}, {30, 30}, {60, 0}}, Color::WHITE.faded(0.5f), 10, false); },
         {30, 30},
         Color(0.5f, 0.5f, 0.5f, 1)},
    };
    for (const Case& test : CASES) {
        Pixels picture = App::take_picture(test.draw, 480, 860);
        Color found = picture.at(static_cast<int>(test.at.x), static_cast<int>(test.at.y));
        EXPECT_TRUE(near(found, test.color))
            << test.name << ": " << found.r << ", " << found.g << ", " << found.b;
    }
}

// Windows have any size, so edges fall between pixels: cells must meet all the same.
TEST(Drawing, NeighboursMeetWithoutASeam) {
    Picture white = picture_of(3, 3, [](int, int) { return Color::WHITE; });
    for (int width : {480, 613, 1080}) {
        Pixels picture = App::take_picture(
            [&](Canvas& canvas) {
                for (int at = 0; at < 40; ++at) {
                    float x = 10.7f * static_cast<float>(at);
                    canvas.rectangle({x, 0, 10.7f, 20}, Color::WHITE);
                    canvas.picture(white, {x, 20, 10.7f, 20});
                }
            },
            width, width * 2);
        for (int y : {5, width / 16}) {
            for (int x = 0; x < width * 8 / 9; ++x)
                ASSERT_TRUE(near(picture.at(x, y), Color::WHITE)) << width << ": " << x << ", " << y;
        }
    }
}

// A green picture among red ones on its sheet stays green at every scale, upright and turned; and a checkered
// one shows each of its pixels equally wide.
TEST(Drawing, PicturesAreEvenAndDontBleed) {
    Picture sheet = picture_of(
        24, 24, [](int x, int y) { return std::min(x, y) < 8 || std::max(x, y) > 15 ? RED : GREEN; });
    Picture checkered = picture_of(16, 1, [](int x, int) { return x % 2 ? Color::WHITE : Color::BLACK; });
    for (float scale : {0.2f, 0.5f, 0.9f, 1.f, 1.3f, 2.25f, 7.f}) {
        Pixels picture = App::take_picture(
            [&](Canvas& canvas) {
                canvas.picture(sheet.region({8, 8, 8, 8}), {{10.3f, 10.3f}, Size{8, 8} * scale});
                canvas.picture(checkered, {{0, 200}, Size{16, 4} * scale});
                canvas.transform(Transform::moved({200, 100}) * Transform::turned(0.7f));
                canvas.picture(sheet.region({8, 8, 8, 8}), {{}, Size{8, 8} * scale});
            },
            480, 860);
        float green = 0, white = 0;
        for (int y = 0; y < 200; ++y) {
            for (int x = 0; x < 480; ++x) {
                ASSERT_EQ(picture.at(x, y).r, 0) << scale << ": " << x << ", " << y;
                green += picture.at(x, y).g;
            }
        }
        for (int x = 0; x < 480; ++x) white += picture.at(x, 200).r;
        EXPECT_GT(green, 64 * scale * scale) << scale;  // both are there
        EXPECT_NEAR(white, std::round(16 * scale) / 2, 0.05f) << scale;
    }
}

// More glyphs than their page holds: those that stood on it are drawn before it begins anew.
TEST(Drawing, TextSurvivesAFullPage) {
    auto greet = [](Canvas& canvas) {
        canvas.text_line("开门了", {10, 40}, Font{20}, Color::WHITE, Align::begin);
    };
    Pixels alone = App::take_picture(greet, 480, 860);
    Pixels together = App::take_picture(
        [&](Canvas& canvas) {
            greet(canvas);
            for (int at = 0; at < 300; ++at)
                canvas.text_line("春夏秋冬", {0, 700}, Font{100 + 0.25f * static_cast<float>(at)}, RED,
                                 Align::begin);
        },
        480, 860);
    std::string upper = alone.bytes.substr(0, std::size_t{480} * 50 * 4);
    EXPECT_GT(std::ranges::count(upper, '\xff'), 480 * 50 + 100) << "the text is there";
    EXPECT_TRUE(together.bytes.starts_with(upper));
}

TEST(Pixels, GoThroughPngAndDamageIsNoPicture) {
    Pixels pixels(3, 2);
    pixels.set(2, 1, Color(1, 0.2f, 0, 0.4f));
    std::string png = pixels.to_png();
    EXPECT_EQ(Pixels::from_png(png).bytes, pixels.bytes);
    EXPECT_EQ(Pixels::from_png(png.substr(0, png.size() / 2)).width, 0);
    EXPECT_EQ(Pixels::from_png("not a picture").width, 0);
    EXPECT_EQ(Pixels().to_png(), "");
}
