// What a shop's day costs, with 500 and 5,000 items.
#include <benchmark/benchmark.h>

#include "full_shop.h"
#include "rules/day/day_cycle.h"

static void open_for_business(Shop& shop, Int items) {
    fill(shop.state, items);
    shop.trading.start_day(1);
}

// Every action does it twice: before it begins, and with what came of it.
static void check_a_saved_world(benchmark::State& run) {
    Shop shop;
    open_for_business(shop, run.range(0));
    const SaveSnapshot snapshot = shop.cycle.snapshot();
    if (!snapshot.error().empty()) run.SkipWithError(snapshot.error());
    for (auto _ : run) benchmark::DoNotOptimize(SnapshotChecks::validation_error(snapshot.world()));
}
BENCHMARK(check_a_saved_world)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);
