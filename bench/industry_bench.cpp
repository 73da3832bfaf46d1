// The largest park: nine factories of twelve machines, three scrap workers, and supplies for most of a night.
#include <benchmark/benchmark.h>

#include "base/temporary_folder.h"
#include "rules/day/day_cycle.h"
#include "rules/industry/career_transactions.h"
#include "rules/industry/factory_parcels.h"
#include "rules/industry/factory_plans.h"
#include "rules/trade/trading.h"
#include "stocked_shop.h"

namespace {

struct LargestPark {
    explicit LargestPark(Int items) {
        Shop made;
        fill(made.state, items);
        made.state.cash = 100000;
        IndustrialPark::ensure(made.state);
        IndustrialPark::edit_data(made.state)["level"] = 3;
        made.state.inventories.edit(IndustrialPark::WAREHOUSE)["size"] = IndustrialPark::warehouse_size(3);
        for (const FactoryKind& kind : IndustrialPark::kinds()) build(made.state, kind);
        for (const char* supply : {"metal_waste", "cloth", "sugar", "meat_medium"}) stock(made.state, supply);
        made.trading.start_day(1);
        if (std::string fault = shop.cycle.restore(made.cycle.snapshot()); !fault.empty()) {
            fprintf(stderr, "%s\n", fault.c_str());
            exit(1);
        }
    }

    static void build(GameState& state, const FactoryKind& kind) {
        const Int machines = kind.is_scrap_station() ? 1 : IndustrialPark::MAX_EQUIPMENT;
        IndustrialPark::edit_data(state)["factories"][kind.id] =
            Dict{{"owned", true},         {"running", true},
                 {"equipment", machines}, {"target", machines * kind.capacity},
                 {"last_count", 0},       {"last_day", 0},
                 {"salvage_seed", 7}};
    }
    static void stock(GameState& state, const std::string& kind) {
        const std::string warehouse = IndustrialPark::WAREHOUSE;
        const Int units = state.stack_limit(kind);
        for (int stacks = 0; stacks < 20; ++stacks)
            state.add_item(kind, warehouse, state.first_space(kind, warehouse), units);
    }

    Shop shop;
    TemporaryFolder folder;
    SaveStore store{folder.path + "opening_bench"};
};

// What opening a factory's page costs. The last factories have the whole night before them.
void page_of_the_last_factory(benchmark::State& state) {
    LargestPark park(state.range(0));
    for (auto _ : state)
        if (IndustrialPark::production_preview(park.shop.state, "hardware_factory").count != 96) abort();
}

void night(benchmark::State& state) {
    LargestPark park(state.range(0));
    for (auto _ : state) {
        GameState copy = park.shop.state;
        benchmark::DoNotOptimize(IndustrialPark::settle(copy, copy.day));
    }
}

// All that was packed, among it 960 nails, each a thing of its own.
void morning(benchmark::State& state) {
    LargestPark park(state.range(0));
    GameState evening = park.shop.state;
    IndustrialPark::settle(evening, evening.day);
    evening.day += 1;
    for (auto _ : state) {
        GameState copy = evening;
        benchmark::DoNotOptimize(FactoryParcels::morning(copy));
    }
}

// What a press on "＋" leaves to the main thread: before the thread has started, and when it has ended.
void stepper(benchmark::State& state) {
    LargestPark park(state.range(0));
    Int count = 0;
    for (auto _ : state) {
        const SaveSnapshot start = park.shop.cycle.snapshot();
        state.PauseTiming();
        const Dict target{{"id", "ranch"}, {"count", ++count % 48}};
        const Trial trial = try_out(start, CareerTransactions::operation("industry", "target", target));
        state.ResumeTiming();
        if (!park.shop.cycle.commit(trial, DayCycle::Levels::silent).empty()) abort();
    }
}

// The same while the shop is full and as many parcels wait as there may be. Then a batch may fail, and the
// world before it has to be remembered.
void page_while_parcels_wait(benchmark::State& state) {
    LargestPark park(state.range(0));
    while (FactoryParcels::create(park.shop.state, "exchange") >= 0) {
    }
    for (auto _ : state)
        benchmark::DoNotOptimize(IndustrialPark::production_preview(park.shop.state, "hardware_factory"));
}

// An action while all of last night's parcels wait for room.
void action_among_parcels(benchmark::State& state) {
    LargestPark park(state.range(0));
    if (std::string fault = park.shop.cycle.finish_day(park.store); !fault.empty()) {
        fprintf(stderr, "%s\n", fault.c_str());
        exit(1);
    }
    Int count = 0;
    for (auto _ : state) {
        const Dict target{{"id", "ranch"}, {"count", ++count % 48}};
        if (!CareerTransactions::run(park.shop.cycle, park.store, "industry", "target", target).empty())
            abort();
    }
}

BENCHMARK(page_of_the_last_factory)->Arg(500)->Arg(2500)->Unit(benchmark::kMicrosecond);
BENCHMARK(page_while_parcels_wait)->Arg(500)->Arg(2500)->Unit(benchmark::kMicrosecond);
BENCHMARK(night)->Arg(500)->Arg(2500)->Unit(benchmark::kMicrosecond);
BENCHMARK(morning)->Arg(500)->Arg(2500)->Unit(benchmark::kMicrosecond);
BENCHMARK(stepper)->Arg(500)->Arg(2500)->Unit(benchmark::kMicrosecond);
BENCHMARK(action_among_parcels)->Arg(500)->Arg(2500)->UseRealTime()->Unit(benchmark::kMicrosecond);

}  // namespace
