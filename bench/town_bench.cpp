// The town: a frame of the map while the player walks across it, and his finds beside a shop that is full.
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>
#include <chrono>

#include "base/text.h"
#include "engine/scene.h"
#include "engine/screen.h"
#include "rules/day/day_cycle.h"
#include "screens/expedition/search_loot_modal.h"
#include "screens/map/exploration_map.h"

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

namespace {

// 20 finds and a bag, among as many things as a shop may have.
struct FullWorld {
    Scene scene{{480, 860}};
    GameState state;
    SearchLootModal& finds = scene.root().add<SearchLootModal>();
    Dict outing;

    FullWorld() {
        state.individual_items = true;
        state.inventories.set("shop", Dict{{"size", Cell(24, 40)}, {"kind", "shop"}, {"owner", 0}});
        const Int bag = state.add_item("bag", "shop", {0, 0});
        for (Int crate = 0; state.items().size() < GameState::MOST_ITEMS - 40; ++crate) {
            const std::string box = format_text("box_%d", crate);
            state.inventories.set(box, Dict{{"size", Cell(24, 24)}, {"kind", "crate"}, {"owner", 0}});
            for (Int at = 0; at < 24 * 24 && state.items().size() < GameState::MOST_ITEMS - 40; ++at)
                state.add_item("scrap", box, {at % 24, at / 24}, at % 5 + 1);
        }
        List pending;
        for (const char* kind : {"scrap", "medkit", "grain", "water", "military_rifle"}) {
            for (int at = 0; at < 4; ++at)
                pending.push(Dict{{"kind", kind}, {"quantity", 1}, {"state", Dict()}});
        }
        outing = Dict{{"bag", bag}, {"pending", pending}};
        finds.show(state, outing);
        finds.open();
    }
};

void finds_built(benchmark::State& run) {
    FullWorld world;
    for (auto _ : run) world.finds.show(world.state, world.outing);
}
BENCHMARK(finds_built)->Unit(benchmark::kMicrosecond);

void find_judged(benchmark::State& run) {
    FullWorld world;
    auto& bag = *world.finds.find_below<IllustratedGrid>("SearchBackpackGrid");
    auto& ground = *world.finds.find_below<IllustratedGrid>("FoundItemsGrid");
    const Value payload = ground.drag_payload({5, 5});
    for (float at = 0; auto _ : run) benchmark::DoNotOptimize(bag.can_drop({at = 60 - at, 5}, payload));
}
BENCHMARK(find_judged)->Unit(benchmark::kMicrosecond);

}  // namespace
