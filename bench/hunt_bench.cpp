// A hunt in a shop that is full: what a frame costs the game itself, and a step the main thread.
#include <benchmark/benchmark.h>
#include <chrono>
#include <thread>

#include "base/own_time.h"
#include "crowded_shop.h"
#include "rules/day/explore_action.h"
#include "rules/expedition/departure_loadout.h"
#include "rules/expedition/exploration.h"
#include "rules/hunting/hunting.h"
#include "screens/hunting/movement_stick.h"

namespace {

struct Hunt : CrowdedShop {
    void act(const char* action, const Value& argument) {
        const std::string refusal = explore_action(game->cycle, game->save_store, action, argument);
        if (refusal.empty()) return;
        fprintf(stderr, "%s: %s\n", action, refusal.c_str());
        exit(1);
    }

    explicit Hunt(Int items) : CrowdedShop("hunter", items) {
        act("depart", Dict{{"bag", DepartureLoadout::select_bag(game->state)}, {"place", Hunting::PLACE_ID}});
        act("hunting_select", game->state.first_of("hunting_bow"));
        act("hunting_next", false);
        scene.frame(0.01);
        scene.frame(0.01);
        PointerEvent thumb{.phase = PointerPhase::pressed, .window = {77, 740}};
        scene.pointer(thumb);
        thumb.phase = PointerPhase::moved;
        thumb.window.y = 600;  // as fast as he can
        scene.pointer(thumb);
    }
    double walked() const { return Hunting::data(game->cycle)["trail"]["walked"].real(); }
};

// At 60 frames a second. Those in which nothing is begun or taken over cost the picture alone.
void walk_in_the_wood(benchmark::State& run) {
    double longest = 0, all = 0, frames = 0, steps = 0, taken_over = 0;
    Hunt hunt(run.range(0));
    for (auto _ : run) {
        while (hunt.walked() < 200 && frames < 60 * 150) {
            const double before = hunt.walked();
            const double took = 1000 * seconds_of([&] { hunt.scene.frame(1 / 60.0); });
            all += took;
            if (++frames > 10) longest = std::max(longest, took);
            if (hunt.walked() != before) {
                ++steps;
                taken_over += took;
            }
            std::this_thread::sleep_for(std::chrono::milliseconds(2));  // for whoever saves
        }
    }
    run.counters["metres"] = hunt.walked();
    run.counters["longest_frame_ms"] = longest;
    run.counters["usual_frame_ms"] = all / frames;
    run.counters["frame_with_a_step_ms"] = taken_over / steps;
}
BENCHMARK(walk_in_the_wood)->Arg(100)->Arg(4900)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
