// What the windows of the workshop ask, in a shop of 500 and of 5,000 items whose boxes are full: the plan of
// a run, tried out, and what a slot asks at every move of the finger that carries something.
#include <benchmark/benchmark.h>

#include "rules/facilities/production.h"
#include "stocked_shop.h"

namespace {

// Puts a station into a stocked shop and lays the ingredients for three runs of a recipe into its
// grid. One benchmark then times the preview of a run, for three kinds of station. The other
// repeats the questions of a slot while scrap is carried over it. All of this setting up happens
// before the timed loops.
struct Workshop {
    GameState state;
    Int station = 0;
    const StationRecipe* recipe = nullptr;

    // Takes the place of a canister.
    Workshop(Int items, const char* kind, const char* chosen) : recipe(StationRecipes::find(kind, chosen)) {
        fill(state, items);
        const std::vector<Value> floor = state.contents("shop");
        // The floor must hold a water_5l, as the result of the search is used at once.
        const Value& canister =
            *std::ranges::find(floor, "water_5l", [](const Value& item) { return item["kind"].text(); });
        state.erase_item(canister["uid"].whole());
        // The erased item is still readable through the list taken before, and its cell is where
        // the station goes.
        station = state.add_item(kind, "shop", cell_of(canister), 1, Dict{{"facility_level", 3}});
        const std::string grid = state.inner_id(station);
        for (const auto& [input, units] : recipe->inputs.dict()) {
            const std::string material(input.text());
            const Int most = state.stack_limit(material);
            // Divides the amount into stacks: with 4 units a run and a limit of 5, the 12 needed
            // become 5, 5 and 2.
            for (Int left = units.whole() * 3; left > 0; left -= most)
                state.add_item(material, grid, state.first_space(material, grid), std::min(most, left));
        }
    }
};

void preview(benchmark::State& run, const char* kind, const char* recipe) {
    Workshop shop(run.range(0), kind, recipe);
    for (auto _ : run) benchmark::DoNotOptimize(Production::preview(shop.state, shop.station, recipe));
    // Asked once more outside the loop: 1 if the run could be made, 0 if the times are those of a
    // refusal.
    run.counters["possible"] = Production::preview(shop.state, shop.station, recipe)["error"] == "";
}
BENCHMARK_CAPTURE(preview, club, "workbench", "wood_club")
    ->Arg(500)
    ->Arg(5000)
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(preview, metal, "processing_bench", "smelt")
    ->Arg(500)
    ->Arg(5000)
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(preview, potato, "stove", "baked_potato")
    ->Arg(500)
    ->Arg(5000)
    ->Unit(benchmark::kMicrosecond);

// Supplies are gathered once a round, then each input adds what the carried thing would bring to
// what is there. The search for a free spot comes last, and is given the uid of the carried thing.
void slot_judges_what_is_carried(benchmark::State& run) {
    const Workshop shop(run.range(0), "workbench", "compound_bow");
    const Value wood = shop.state.item(shop.state.first_of("scrap"));
    for (auto _ : run) {
        const Supplies there = Production::supplies(shop.state, shop.station, *shop.recipe);
        for (const auto& [input, required] : shop.recipe->inputs.dict())
            benchmark::DoNotOptimize(supply_of(wood, std::string(input.text())) + there.stock[input].whole());
        benchmark::DoNotOptimize(shop.state.first_spot(wood["kind"], shop.state.inner_id(shop.station), false,
                                                       wood["uid"].whole()));
    }
}
BENCHMARK(slot_judges_what_is_carried)->Arg(5000)->Unit(benchmark::kMicrosecond);

}  // namespace
