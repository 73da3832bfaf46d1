// Freight in a shop that is full. A drive is tried and saved on a thread, five times a second: what is left
// for the main one has to be done within 1 ms, and the thread is asked for a second of road at the most. And
// all that may be loaded has to be laid out within a frame.
#include <benchmark/benchmark.h>
#include <thread>

#include "base/own_time.h"
#include "crowded_shop.h"
#include "rules/expedition/departure_loadout.h"
#include "rules/trips/freight_departure.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/vehicles.h"
#include "rules/trips/way.h"
#include "screens/trips/freight_loading.h"
#include "screens/trips/road_scene.h"

namespace {

struct Carrier : CrowdedShop {
    Carrier(Int items, const std::string& goods) : CrowdedShop("transport_owner", items, goods) {
        GameState& state = game->state;
        state.inventories.edit("shop")["vehicles"]["owned"]["freight_truck"] = 1;
        Vehicles::ensure(state);
    }

    std::string set_out() {
        return game->cycle.act(game->save_store, [](DayCycle& copy) {
            GameState& state = copy.state;
            FreightTrade::discover(state, 2);
            const Value call = FreightTrade::demand(state, 2);
            FreightTrade::begin_trip(copy,
                                     Dict{{"demand", call}, {"bag", DepartureLoadout::select_bag(state)}},
                                     "freight_truck", way_from({}, "freight_2", "freight_truck"));
            FreightTrade::edit_data(state)["trip"]["drive"]["paused"] = false;
            return std::string();
        });
    }
};

void drive_goes_on(benchmark::State& run) {
    Carrier carrier(run.range(0), "scrap");
    if (const std::string refusal = carrier.set_out(); !refusal.empty())
        return run.SkipWithError(refusal.c_str());
    GameState& state = carrier.game->state;
    for (Int wait = 0; wait < 500 && !RoadScene::prepare(); ++wait)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    for (Int frame = 0; frame < 3; ++frame)
        carrier.scene.frame(0.01);  // a drive that he comes upon waits for him
    FreightTrade::edit_data(state)["trip"]["drive"]["paused"] = false;
    constexpr double LONGEST = 0.8;  // seconds; otherwise the road would take more than its 20
    Int steps = 0;
    double saved = 0;  // seconds, the longest
    for (auto _ : run) {
        FreightTrade::edit_data(state)["condition"] = 100;
        const Edit drive = FreightTrade::edit_data(state)["trip"]["drive"];
        drive["ticks"] = 20;  // it never ends
        drive.erase("last_collision");
        const double begins = seconds_of([&] { carrier.scene.frame(0.2); });
        steps += carrier.game->background.pending() ? 1 : 0;
        double ends = 0;
        const auto asked = std::chrono::steady_clock::now();
        while (carrier.game->background.pending()) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            ends = seconds_of([&] { carrier.scene.frame(0.001); });
        }
        saved =
            std::max(saved, std::chrono::duration<double>(std::chrono::steady_clock::now() - asked).count());
        run.SetIterationTime(begins + ends);
    }
    if (saved > LONGEST) run.SkipWithError("a step takes longer to be saved than it lasts");
    run.counters["longest_save_ms"] = saved * 1000;
    run.counters["steps"] = static_cast<double>(steps);
}
BENCHMARK(drive_goes_on)->Arg(100)->Arg(4900)->UseManualTime()->Iterations(80)->Unit(benchmark::kMicrosecond);

void loading_laid_out(benchmark::State& run) {
    Carrier carrier(run.range(0), "biscuit");
    auto& page = carrier.scene.root().add<FreightLoading>(*carrier.game, 0, FreightTrade::Load(),
                                                          [](const std::string&) {});
    for (auto _ : run) {
        page.refresh();
        carrier.scene.settle();
    }
}
BENCHMARK(loading_laid_out)->Arg(100)->Arg(4900)->Unit(benchmark::kMillisecond);

}  // namespace
