// The water while a fish is on the line: what a frame costs the game itself,
// besides the driver.
#include <benchmark/benchmark.h>

#include "engine/no_canvas.h"
#include "engine/scene.h"
#include "screens/fishing/fishing_main.h"
#include "screens/fishing/play.h"
#include "screens/fishing/refined_hud.h"

static void fight_at_the_lake(benchmark::State& run) {
    Scene scene({480, 860});
    auto& lake = scene.root().add<FishingMain>("fishing_station");
    auto& hud = scene.root().add<RefinedHud>();
    lake.place({0, 0, 480, 860});
    lake.take_rod("riverwatch");
    Play play;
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
        play.advance(1.0 / 60);
        lake.apply_pose(play.moment());
        hud.show_fight(*play.fight());
        scene.frame(1.0 / 60);
        scene.draw(canvas);
    }
}
BENCHMARK(fight_at_the_lake)->Unit(benchmark::kMicrosecond);
