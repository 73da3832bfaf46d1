// What a shop's day costs, with 500 and 5,000 items.
#include <benchmark/benchmark.h>
#include <filesystem>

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
    if (!snapshot.error().empty()) run.SkipWithError(snapshot.error().c_str());
    for (auto _ : run) benchmark::DoNotOptimize(SnapshotChecks::validation_error(snapshot.world()));
}
BENCHMARK(check_a_saved_world)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);

// A label on a box: pressed, tried on a copy, checked, written and made real.
static void act(benchmark::State& run) {
    Shop shop;
    open_for_business(shop, run.range(0));
    SaveStore store(std::filesystem::temp_directory_path() / "kestravin_bench");
    Int label = 0;
    for (auto _ : run) {
        const std::string refusal = shop.cycle.act(store, [&](DayCycle& copy) {
            copy.state.edit_item(1)["state"]["box_number"] = std::to_string(label++ % 10000);
            return std::string();
        });
        if (!refusal.empty()) run.SkipWithError(refusal.c_str());
    }
    store.delete_shop();
}
BENCHMARK(act)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);

// What can't be avoided: the world becomes text, is written, flushed and read back.
static void write_a_save(benchmark::State& run) {
    Shop shop;
    open_for_business(shop, run.range(0));
    SaveStore store(std::filesystem::temp_directory_path() / "kestravin_bench");
    const SaveSnapshot snapshot = shop.cycle.snapshot();
    for (auto _ : run) store.write(snapshot.world());
    store.delete_shop();
}
BENCHMARK(write_a_save)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);
