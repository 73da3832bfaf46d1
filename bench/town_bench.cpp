// The town: a frame of the map while the player walks across it.
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>
#include <chrono>

#include "engine/scene.h"
#include "engine/screen.h"
#include "rules/day/day_cycle.h"
#include "screens/expedition/exploration_map.h"

static void map_moves(benchmark::State& run) {
    Screen* screen = Screen::anywhere();
    if (!screen) return run.SkipWithError("nothing can be drawn here");
    Shop shop;
    shop.state.start_new_game();
    Scene scene({480, 860});
    auto& map = scene.root().add<ExplorationMap>();
    map.fill();
    map.setup(shop.cycle);
    const MapRoutes::Route way{{0.1f, 0.1f}, {0.9f, 0.9f}};
    for (double seconds = 0; auto _ : run) {
        screen->painter.begin(480, 860);
        auto before = std::chrono::steady_clock::now();
        seconds += 1.0 / 60;
        map.set_journey(way, std::fmod(seconds / 8, 1), seconds);
        scene.draw(screen->painter);
        run.SetIterationTime(
            std::chrono::duration<double>(std::chrono::steady_clock::now() - before).count());
        screen->painter.finish();
        glFinish();
    }
}
BENCHMARK(map_moves)->UseManualTime()->Iterations(500)->Unit(benchmark::kMicrosecond);
