// Copies, changes and comparisons of worlds of 500 and 5,000 items: what every action costs.
#include <benchmark/benchmark.h>

#include "world.h"

static void copy(benchmark::State& run) {
    Dict world = world_of(run.range(0));
    for (auto _ : run) {
        Dict shot = world;
        benchmark::DoNotOptimize(shot);
    }
}
BENCHMARK(copy)->Arg(500)->Arg(5000);

static void copy_and_first_write(benchmark::State& run) {
    Dict world = world_of(run.range(0));
    for (auto _ : run) {
        Dict shot = world;
        world.edit(7)["quantity"] += 1;
    }
}
BENCHMARK(copy_and_first_write)->Arg(500)->Arg(5000);

static void compare_untouched_copy(benchmark::State& run) {
    Dict world = world_of(run.range(0)), shot = world;
    for (auto _ : run) {
        benchmark::DoNotOptimize(shot);  // or it would be compared once for all rounds
        benchmark::DoNotOptimize(world == shot);
    }
}
BENCHMARK(compare_untouched_copy)->Arg(500)->Arg(5000);

static void compare_copy_changed_at_the_end(benchmark::State& run) {
    Dict world = world_of(run.range(0)), shot = world;
    world.edit(run.range(0))["quantity"] += 1;
    for (auto _ : run) benchmark::DoNotOptimize(world == shot);
}
BENCHMARK(compare_copy_changed_at_the_end)->Arg(500)->Arg(5000);

static void read_literal_key(benchmark::State& run) {
    Dict world = world_of(500);
    const Value& item = world[250];
    for (auto _ : run) benchmark::DoNotOptimize(item["state"].get("trade_xp_unpaid", 0));
}
BENCHMARK(read_literal_key);

static void find_every_item(benchmark::State& run) {
    Dict world = world_of(run.range(0));
    for (auto _ : run) {
        for (Int uid = 1; uid <= run.range(0); ++uid) benchmark::DoNotOptimize(world.find(uid));
    }
}
BENCHMARK(find_every_item)->Arg(500)->Arg(5000);
