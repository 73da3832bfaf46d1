// Finding, placing and tidying in one shop of 500 and of 5,000 items.
#include <benchmark/benchmark.h>

#include "rules/items/game_state.h"
#include "stocked_shop.h"

// Times the item rules of GameState without a screen. Every function builds a state of its own
// before its loop, so that filling is not counted, and then asks for the same thing again and
// again. Those that tidy put the untidy table back before each pass while the clock is paused;
// otherwise every pass but the first would start from goods already moved.
static void contents_of_everything(benchmark::State& run) {
    GameState state;
    fill(state, run.range(0));
    for (auto _ : run) {
        // One pass asks for every inventory once, so its time grows with their number as well as
        // with the items.
        for (const auto& [id, inventory] : state.inventories.dict()) {
            benchmark::DoNotOptimize(state.contents(std::string(id.text())));
        }
    }
    // Counted from the table itself and not taken from the argument, so the report tells how many
    // items the time stands for.
    run.counters["items"] = static_cast<double>(state.items().size());
}
BENCHMARK(contents_of_everything)->Arg(500)->Arg(5000);

static void first_fit_on_a_nearly_full_floor(benchmark::State& run) {
    GameState state;
    fill(state, run.range(0));
    for (auto _ : run) benchmark::DoNotOptimize(state.first_space("crate", "shop"));
}
BENCHMARK(first_fit_on_a_nearly_full_floor)->Arg(500)->Arg(5000);

static void item_at_the_end_of_the_floor(benchmark::State& run) {
    GameState state;
    fill(state, run.range(0));
    for (auto _ : run) benchmark::DoNotOptimize(state.item_at("shop", Cell(7, 47)));
}
BENCHMARK(item_at_the_end_of_the_floor)->Arg(500)->Arg(5000);

static void organise_every_grid(benchmark::State& run) {
    GameState state;
    fill(state, run.range(0));
    const Value untidy = state.items();
    for (auto _ : run) {
        run.PauseTiming();
        state.set_items(untidy);
        run.ResumeTiming();
        for (const auto& [id, inventory] : state.inventories.dict()) {
            state.organize_inventory(std::string(id.text()));
        }
    }
}
BENCHMARK(organise_every_grid)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);

// Everything to where it belongs. Plain crates make the most of it: anything in one may go to any before it.
static void organise_everything(benchmark::State& run) {
    GameState state;
    fill(state, run.range(0), "crate");
    const Value untidy = state.items();
    for (auto _ : run) {
        run.PauseTiming();
        state.set_items(untidy);
        run.ResumeTiming();
        state.organize_shop();
    }
}
BENCHMARK(organise_everything)->Arg(500)->Arg(5000)->Unit(benchmark::kMillisecond);

// Nothing can be packed anew when one thing finds no place: here a crop, which no floor takes.
static void pull_everything_forward(benchmark::State& run) {
    GameState state;
    open_shop(state);
    // The first two cells stay free: 2 goes to (2, 0) and 479 to (9, 47). So the gap that the rest
    // can move into lies at the very front.
    for (Int at = 2; at < 480; ++at) state.add_item("rice", "shop", Cell(at % 10, at / 10));
    // The kind changes only once the thing lies on the floor, where it was put as rice.
    state.edit_item(state.uids().back())["kind"] = "crop";
    const Value untidy = state.items();
    for (auto _ : run) {
        run.PauseTiming();
        state.set_items(untidy);
        run.ResumeTiming();
        state.organize_inventory("shop");
    }
}
BENCHMARK(pull_everything_forward)->Unit(benchmark::kMicrosecond);

// What every save asks first.
static void check_the_whole_world(benchmark::State& run) {
    GameState state;
    fill(state, run.range(0));
    for (auto _ : run) benchmark::DoNotOptimize(state.invariant_errors());
}
BENCHMARK(check_the_whole_world)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);

static void take_over_a_table_of_items(benchmark::State& run) {
    GameState state, copy;
    fill(state, run.range(0));
    // From the second pass on copy already holds such a table, so what is timed is mostly a
    // replacement and not the filling of an empty state.
    for (auto _ : run) copy.set_items(state.items());
}
BENCHMARK(take_over_a_table_of_items)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);
