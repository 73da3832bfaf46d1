// A fight in a shop that is full. Ten times a second it is tried and saved on a thread; what is left for the
// main one has to be done within 1 ms.
#include <benchmark/benchmark.h>
#include <chrono>
#include <thread>

#include "base/own_time.h"
#include "crowded_shop.h"
#include "rules/combat/combat.h"
#include "rules/expedition/departure_loadout.h"
#include "rules/expedition/exploration.h"
#include "screens/expedition/exploration_panel.h"

namespace {

struct Fight : CrowdedShop {
    void act(std::string (*step)(Exploration& outing)) {
        const std::string refusal =
            game->cycle.act(game->save_store, [step](DayCycle& copy) { return step(copy.exploration()); });
        if (refusal.empty()) return;
        fprintf(stderr, "%s\n", refusal.c_str());
        exit(1);
    }

    explicit Fight(Int items) : CrowdedShop("merchant", items) {
        act([](Exploration& outing) {
            outing.depart(DepartureLoadout::select_bag(outing.state), "morning", "homes");
            outing.meet(Combat::new_battle_five("homes", 100, 1, 2));
            return std::string();
        });
        scene.frame(0.01);  // a fight that he comes upon waits for him
        act([](Exploration& outing) { return outing.battle_action("pause", false); });
    }
};

void fight_goes_on(benchmark::State& run) {
    Fight fight(run.range(0));
    Int ticks = 0;
    for (auto _ : run) {
        const double begins = seconds_of([&] { fight.scene.frame(0.1); });
        for (Int wait = 0; wait < 20 && fight.game->background.pending(); ++wait)
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        run.SetIterationTime(begins + seconds_of([&] { fight.scene.frame(0.001); }));
        ticks = fight.game->cycle.exploration().record["battle"]["ticks"].whole();
    }
    run.counters["ticks"] = static_cast<double>(ticks);
}
BENCHMARK(fight_goes_on)
    ->Arg(100)
    ->Arg(4900)
    ->UseManualTime()
    ->Iterations(100)
    ->Unit(benchmark::kMicrosecond);

}  // namespace
