// What a frame costs before the driver gets it.
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>
#include <chrono>

#include "engine/screen.h"

// A grid of cells with things in them: 250 boxes and 250 pictures, each drawn by a control of its own.
static void draw_cells(Canvas& canvas, const Picture& thing) {
    Box cell = Box::flat(0x32443a, 0xd9b679, 1, 4);
    for (int at = 0; at < 250; ++at) {
        canvas.save();
        canvas.transform(
            Transform::moved({static_cast<float>(at % 10) * 46, static_cast<float>(at / 10) * 33}));
        canvas.box({0, 0, 44, 32}, cell);
        canvas.picture(thing, {2, 2, 40, 28});
        canvas.restore();
    }
}

static void frame_of_500_shapes(benchmark::State& run) {
    Screen* screen = Screen::anywhere();
    if (!screen) return run.SkipWithError("nothing can be drawn here");
    Picture thing = Pictures::get("items/rice");
    for (auto _ : run) {
        screen->painter.begin(480, 860);
        auto before = std::chrono::steady_clock::now();
        draw_cells(screen->painter, thing);
        run.SetIterationTime(
            std::chrono::duration<double>(std::chrono::steady_clock::now() - before).count());
        screen->painter.finish();
        glFinish();  // or the driver's work piles up and is waited for in the middle of a measurement
    }
}
BENCHMARK(frame_of_500_shapes)->UseManualTime()->Unit(benchmark::kMicrosecond);

static void frame_of_1000_letters(benchmark::State& run) {
    Screen* screen = Screen::anywhere();
    if (!screen) return run.SkipWithError("nothing can be drawn here");
    std::string words;
    for (int at = 0; at < 100; ++at) words += "出售三十二个鸡蛋，共";
    TextLayout text(words, Font{14}, {.width = 460});
    for (auto _ : run) {
        screen->painter.begin(480, 860);
        auto before = std::chrono::steady_clock::now();
        screen->painter.text(text, {10, 10}, Color::WHITE, -1);
        run.SetIterationTime(
            std::chrono::duration<double>(std::chrono::steady_clock::now() - before).count());
        screen->painter.finish();
        glFinish();  // or the driver's work piles up and is waited for in the middle of a measurement
    }
}
BENCHMARK(frame_of_1000_letters)->UseManualTime()->Unit(benchmark::kMicrosecond);
