// A shop floor with a thing on each of its 480 cells: shown again, after one change, and drawn.
#include <benchmark/benchmark.h>

#include "engine/no_canvas.h"
#include "engine/scene.h"
#include "screens/kit/illustrated_grid.h"

namespace {

// Fills every cell of a floor with a stack of scrap and binds a grid to it. The benchmarks show
// the inventory again, unchanged or with one new quantity, draw it, or ask whether a thing may be
// dropped.
struct FullFloor {
    static inline const Cell SIZE{10, 48};
    Scene scene{{480, 860}};
    GameState state;
    IllustratedGrid& grid = scene.root().add<IllustratedGrid>();

    FullFloor() {
        state.individual_items = true;
        state.inventories.set("shop", Dict{{"size", SIZE}, {"kind", "shop"}, {"owner", 0}});
        // Row by row: number 23 lies in column 3 of row 2 and has 4 pieces.
        for (Int at = 0; at < SIZE.x * SIZE.y; ++at)
            state.add_item("scrap", "shop", {at % SIZE.x, at / SIZE.x}, at % 5 + 1);
        // Gives each cell 46 by 46: 460 across 10 columns, 2208 down 48 rows.
        grid.place({0, 0, 460, 2208});
        grid.bind_drag(&state, "shop", nullptr);
        show();
    }
    void show() { grid.show_inventory(SIZE, state.contents("shop"), 0, state.day); }
};

void grid_shown_again(benchmark::State& run) {
    FullFloor floor;
    for (auto _ : run) floor.show();
}
BENCHMARK(grid_shown_again)->Unit(benchmark::kMicrosecond);

void grid_after_one_change(benchmark::State& run) {
    FullFloor floor;
    for (Int time = 0; auto _ : run) {
        // The quantity goes 2, 3, 4, 5, 1 and round again, so no round shows the same as the last.
        floor.state.edit_item(7)["quantity"] = ++time % 5 + 1;
        floor.show();
    }
}
BENCHMARK(grid_after_one_change)->Unit(benchmark::kMicrosecond);

void grid_drawn(benchmark::State& run) {
    FullFloor floor;
    NoCanvas canvas;
    for (auto _ : run) floor.scene.draw(canvas);
}
BENCHMARK(grid_drawn)->Unit(benchmark::kMicrosecond);

void drop_judged(benchmark::State& run) {
    FullFloor floor;
    Value payload = Dict{{"type", "shop_item"}, {"uid", 5}, {"source", "shop"}};
    // The place jumps between 46 and 0, one cell's width, so each question differs from the one
    // before.
    for (float at = 0; auto _ : run)
        benchmark::DoNotOptimize(floor.grid.can_drop({at = 46 - at, 0}, payload));
}
BENCHMARK(drop_judged)->Unit(benchmark::kMicrosecond);

}  // namespace
