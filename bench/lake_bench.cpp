// The water while a fish is on the line: what a frame costs the game itself, besides the driver. 0.5 ms are
// allowed.
#include <benchmark/benchmark.h>

#include "engine/no_canvas.h"
#include "engine/scene.h"
#include "screens/fishing/fishing_main.h"
#include "screens/fishing/particle_effects.h"
#include "screens/fishing/play.h"
#include "screens/fishing/play_view.h"

// The first fish since the game was started comes out of the water. What splashes there was painted on a
// worker meanwhile, or this would take 50 ms.
static void first_splash(benchmark::State& run) {
    Scene scene({480, 860});
    auto& splash = scene.root().add<ParticleEffects>();
    splash.fill();
    NoCanvas canvas;
    for (auto _ : run) {
        splash.apply(6.8, 0);
        scene.draw(canvas);
    }
}
BENCHMARK(first_splash)->Iterations(1)->Unit(benchmark::kMicrosecond);

static void fight_at_the_lake(benchmark::State& run) {
    Scene scene({480, 860});
    Play play;
    auto& view = scene.root().add<PlayView>(play, "fishing_station");
    view.scene.take_rod("riverwatch");
    play.press();
    play.release();
    play.hook(Dict{{"speed", 0.1},
                   {"acceleration", 1.0},
                   {"frequency", 1.0},
                   {"amplitude", 0.1},
                   {"period", 5.0},
                   {"gain", 0.0},
                   {"loss", 0.0},
                   {"escape", 1e9}},
              0.05, std::nullopt);
    while (!play.fight()) play.advance(0.05);
    NoCanvas canvas;
    for (auto _ : run) {
        scene.frame(1.0 / 60);
        view.advance(1.0 / 60, false);
        view.show(1);
        scene.draw(canvas);
    }
    if (view.rests()) run.SkipWithError("the lake stands still");
}
BENCHMARK(fight_at_the_lake)->Unit(benchmark::kMicrosecond);
