// What one save costs, on worlds of 500 and 5,000 items.
#include <benchmark/benchmark.h>

#include "base/stored_form.h"
#include "world.h"

static void serialise(benchmark::State& run) {
    Dict world = world_of(run.range(0));
    for (auto _ : run) benchmark::DoNotOptimize(to_stored(world));
    run.counters["bytes"] = static_cast<double>(to_stored(world).size());
}
BENCHMARK(serialise)->Arg(500)->Arg(5000);

static void read_back(benchmark::State& run) {
    std::string stored = to_stored(world_of(run.range(0)));
    for (auto _ : run) benchmark::DoNotOptimize(from_stored(stored));
}
BENCHMARK(read_back)->Arg(500)->Arg(5000);

static void hash(benchmark::State& run) {
    std::string stored = to_stored(world_of(run.range(0)));
    for (auto _ : run) benchmark::DoNotOptimize(sha256(stored));
}
BENCHMARK(hash)->Arg(500)->Arg(5000);
