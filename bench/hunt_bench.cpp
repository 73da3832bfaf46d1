// A hunt in a shop that is full: what a frame costs the game itself, and a step the main thread.
#include <benchmark/benchmark.h>
#include <chrono>
#include <ctime>
#include <thread>

#include "base/temporary_folder.h"
#include "engine/scene.h"
#include "rules/day/explore_action.h"
#include "rules/expedition/departure_loadout.h"
#include "rules/expedition/exploration.h"
#include "rules/hunting/hunting.h"
#include "rules/menu/new_shop.h"
#include "screens/day/shop_main.h"
#include "screens/hunting/movement_stick.h"

namespace {

struct Hunt {
    const TemporaryFolder folder;
    Scene scene{{480, 860}};
    ShopMain* game;

    void act(const char* action, const Value& argument) {
        const std::string refusal = explore_action(game->cycle, game->save_store, action, argument);
        if (refusal.empty()) return;
        fprintf(stderr, "%s: %s\n", action, refusal.c_str());
        exit(1);
    }

    explicit Hunt(Int items) {
        SaveStore store(folder.path + "shop");
        NewShop::open(store, "hunter", Dict());
        game = &scene.root().add<ShopMain>(store);
        GameState& state = game->state;
        const Int floor = state.inventories["shop"]["size"].cell().y;
        state.inventories.edit("shop")["size"] = Cell(10, 48);
        for (Int at = 0; at < (48 - floor) / 2 * 5 && std::ssize(state.items().dict()) < items; ++at) {
            const Int box = state.add_item("material_box", "shop", {at % 5 * 2, floor + at / 5 * 2});
            state.inventories.edit(state.inner_id(box))["size"] = Cell(6, 8);
            for (Int stack = 0; stack < 48; ++stack)
                state.add_item("scrap", state.inner_id(box), {stack % 6, stack / 6}, stack % 5 + 1);
        }
        act("depart", Dict{{"bag", DepartureLoadout::select_bag(state)}, {"place", Hunting::PLACE_ID}});
        act("hunting_select", state.first_of("hunting_bow"));
        act("hunting_next", false);
        scene.frame(0.01);
        scene.frame(0.01);
        PointerEvent thumb{.phase = PointerPhase::pressed, .window = {77, 740}};
        scene.pointer(thumb);
        thumb.phase = PointerPhase::moved;
        scene.pointer(thumb);
    }
    double walked() const { return Hunting::data(game->cycle)["trail"]["walked"].real(); }
};

double own_milliseconds() {  // of this thread: a busy machine makes it wait
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

// At 60 frames a second. Those in which nothing is begun or taken over cost the picture alone.
void walk_in_the_wood(benchmark::State& run) {
    double longest = 0, all = 0, frames = 0, steps = 0, taken_over = 0;
    Hunt hunt(run.range(0));
    for (auto _ : run) {
        while (hunt.walked() < 200 && frames < 60 * 150) {
            const double begin = own_milliseconds(), before = hunt.walked();
            hunt.scene.frame(1 / 60.0);
            const double took = own_milliseconds() - begin;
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
