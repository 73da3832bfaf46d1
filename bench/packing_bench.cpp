// Packing in a shop of 5,000 things: one is held over another cell of the bag, and over the bag itself, on
// the floor.
#include <benchmark/benchmark.h>

#include "engine/scene.h"
#include "screens/expedition/departure_supplies.h"
#include "stocked_shop.h"

namespace {

// Times a grid's answer to one question: may this thing be dropped here? The state is filled, the
// bag added, and the packing page laid out over both before the grid is asked where its cells lie.
// If the first cell refuses, nothing is timed. Then two neighbouring cells are asked about in
// turn.
void packing_judged(benchmark::State& run, const char* grid_name, Cell cell) {
    GameState state;
    fill(state, GameState::MOST_ITEMS);
    // Taken before the bag is added, so the thing that is carried can't be the bag itself.
    const Int water = state.contents("shop").back()["uid"].whole();
    const Int bag = state.add_item("bag", "shop", {8, 46});
    Scene scene({480, 860});
    DepartureLoadout draft(state, bag);
    auto& page = scene.root().add<DepartureSupplies>(draft, "walk");
    scene.settle();
    auto& grid = *page.find_below<IllustratedGrid>(grid_name);
    const Value payload = Dict{{"type", "shop_item"}, {"uid", water}, {"source", "shop"}};
    if (!grid.can_drop(grid.area(cell).center(), payload)) run.SkipWithError("it doesn't fit");
    for (bool beside = false; auto _ : run) {
        beside = !beside;
        // For into_bag the passes ask about (1, 0), (0, 0), (1, 0) and so on.
        const Rect place = grid.area({cell.x + (beside ? 1 : 0), cell.y});
        benchmark::DoNotOptimize(grid.can_drop(place.center(), payload));
    }
    run.counters["items"] = static_cast<double>(state.items().size());
}
BENCHMARK_CAPTURE(packing_judged, into_bag, "SuppliesStorageGrid", Cell(0, 0))->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(packing_judged, onto_bag, "SuppliesSourceGrid", Cell(8, 46))->Unit(benchmark::kMicrosecond);

}  // namespace
