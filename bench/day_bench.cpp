// A whole action, from the press to the live shop, and what of it can't be avoided: the file.
#include <benchmark/benchmark.h>

#include "base/temporary_folder.h"
#include "rules/business/small_orders.h"
#include "rules/business/weekly_business.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/survival.h"
#include "rules/facilities/cooking.h"
#include "rules/facilities/purification.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/husbandry.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/trading.h"
#include "stocked_shop.h"

namespace {

// Prepares a stocked shop on its first day, with a store in a temporary folder, for benchmarks
// that run real operations on it. The operation is a new label on a box: act does it whole, while
// try_out and commit do it in two steps without the store. Setting these beside the bare writing
// of a world shows where the time goes. A refusal stops the program, so that a failed action can't
// pass for a quick one.
struct RunningShop {
    explicit RunningShop(Int items, bool is_farm = false) {
        Shop made;
        is_farm ? fill_farm(made.state, items) : fill(made.state, items);
        made.trading.start_day(1);
        // The shop that was filled is only a source: its snapshot is restored into the member
        // shop, which the benchmarks use. A fault found on the way is printed and ends the
        // program.
        if (std::string fault = shop.cycle.restore(made.cycle.snapshot()); !fault.empty()) {
            fprintf(stderr, "%s\n", fault.c_str());
            exit(1);
        }
    }

    // The uid of the first material_box on the floor, or 0 if there is none.
    Int first_box() const {
        for (const Value& item : shop.state.contents("shop")) {
            if (item["kind"] == "material_box") return item["uid"].whole();
        }
        return 0;
    }
    // The box is looked up when the operation is made, not when it runs, so a caller inside a
    // timed loop pays for the search too. The change goes to the copy that is handed in, and the
    // empty text means no refusal. Labels have at most three digits: 1234 becomes 234.
    DayCycle::Operation labelling(Int number) {
        return [box = first_box(), number](DayCycle& copy) {
            copy.state.edit_item(box)["state"]["box_number"] = std::to_string(number % 1000);
            return "";
        };
    }

    Shop shop;
    // Declared before the store, and so destroyed after it: the store's path lies in this folder.
    TemporaryFolder folder;
    SaveStore store{folder.path + "opening_bench"};
};

// The number rises with every round, so each action really changes the label.
void action_with_its_file(benchmark::State& state) {
    RunningShop running(state.range(0));
    Int number = 0;
    for (auto _ : state) {
        if (!running.shop.cycle.act(running.store, running.labelling(++number)).empty()) abort();
    }
}

// The world is taken once, before the loop, so only writing it is timed.
void only_the_file(benchmark::State& state) {
    RunningShop running(state.range(0));
    const Value world = running.shop.cycle.snapshot().world();
    for (auto _ : state) {
        if (!running.store.write(world).empty()) abort();
    }
}

// Every round takes a new snapshot, because the commit before it has changed the shop. Snapshot,
// trial and commit are all counted.
void action_without_its_file(benchmark::State& state) {
    RunningShop running(state.range(0));
    Int number = 0;
    for (auto _ : state) {
        const Trial trial = try_out(running.shop.cycle.snapshot(), running.labelling(++number));
        if (!running.shop.cycle.commit(trial).empty()) abort();
    }
}

// What is found in a save once; every action asks it of what came of it.
void check(benchmark::State& state) {
    // The shop is gone at the end of this line; the checks need only its world.
    const Value world = RunningShop(state.range(0)).shop.cycle.snapshot().world();
    for (auto _ : state) {
        if (!SnapshotChecks::validation_error(world).empty()) abort();
    }
}

// What a battle does ten times a second on the main thread: the rest is done by a worker.
void commit_alone(benchmark::State& state) {
    RunningShop running(state.range(0));
    Int number = 0;
    for (auto _ : state) {
        state.PauseTiming();
        // Made while the clock stands still, so that the commit alone is counted. It starts from
        // the shop as the last commit left it.
        const Trial trial = try_out(running.shop.cycle.snapshot(), running.labelling(++number));
        state.ResumeTiming();
        if (!running.shop.cycle.commit(trial, DayCycle::Levels::silent).empty()) abort();
    }
}

void night(benchmark::State& state) {
    RunningShop running(state.range(0));
    for (auto _ : state) {
        if (!running.shop.cycle.night_preview().error.empty()) abort();
    }
}

// With 360 rats and 400 plants.
void night_on_a_farm(benchmark::State& state) {
    RunningShop running(state.range(0), true);
    for (auto _ : state) {
        if (!running.shop.cycle.night_preview().error.empty()) abort();
    }
}

// The file is written once. Each round then loads it into an empty shop, whose making and
// destruction are part of the time.
void load(benchmark::State& state) {
    RunningShop running(state.range(0));
    running.store.write(running.shop.cycle.snapshot().world());
    for (auto _ : state) {
        Shop loaded;
        if (!loaded.cycle.load_from(running.store).empty()) abort();
    }
}

// What a tick in the list of goods costs when somebody has come for his booking: the whole sale is tried out.
void tick_for_a_booking(benchmark::State& state) {
    RunningShop running(state.range(0));
    DayCycle& cycle = running.shop.cycle;
    GameState& shop = running.shop.state;
    // The booking below was issued on day 7 and is due on day 10, so the shop has to be at that
    // day for it to be collected.
    shop.day = 10;
    // The one line of the order; its kind and number, 12 of scrap, agree with those of the order
    // itself.
    const Dict scrap{{"kind", "scrap"}, {"needed", 12},           {"given", 0},
                     {"mode", "count"}, {"category", "material"}, {"durability", 0}};
    SmallOrders::edit_data(shop)["active"] = List{Dict{{"id", "small_7_ahe"},
                                                       {"contact", "ahe"},
                                                       {"kind", "scrap"},
                                                       {"needed", 12},
                                                       {"given", 0},
                                                       {"issued", 7},
                                                       {"due", 10},
                                                       {"paid", 0},
                                                       {"booking", true},
                                                       {"lines", List{scrap}}}};
    // The days between were never played, so each of these is told that it is settled up to day 9,
    // the day before.
    cycle.husbandry.last_settled_day = cycle.farming.last_settled_day = cycle.cooking().last_day =
        cycle.purification().last_day = cycle.survival().last_day = 9;
    cycle.weekly().advance();
    cycle.trading.start_day(10);
    // A state put together by hand has to pass as a real one: the shop must open, and its own
    // snapshot must be accepted again.
    if (!cycle.open_shop().empty() || !cycle.restore(cycle.snapshot()).empty()) abort();
    // One thing that the booking asks for and one that it doesn't.
    const List ticked{shop.first_of("scrap"), shop.first_of("wire")};
    for (auto _ : state) {
        if (CounterActions::bulk_batch_preview(cycle, ticked)["error"] != "") abort();
    }
}

// Real time for the two that write the file: a wait for the disk takes no processor time and would
// otherwise be missing.
BENCHMARK(action_with_its_file)->Arg(500)->Arg(5000)->UseRealTime()->Unit(benchmark::kMicrosecond);
BENCHMARK(only_the_file)->Arg(500)->Arg(5000)->UseRealTime()->Unit(benchmark::kMicrosecond);
BENCHMARK(action_without_its_file)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);
BENCHMARK(check)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);
BENCHMARK(commit_alone)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);
BENCHMARK(tick_for_a_booking)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);
BENCHMARK(night)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);
BENCHMARK(night_on_a_farm)->Arg(4850)->Unit(benchmark::kMicrosecond);
BENCHMARK(load)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);

}  // namespace
