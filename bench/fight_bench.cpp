// A fight in a shop that is full. Ten times a second it is tried and saved on a thread; what is left for the
// main one has to be done within 1 ms.
#include <benchmark/benchmark.h>
#include <chrono>
#include <ctime>
#include <thread>

#include "base/temporary_folder.h"
#include "engine/scene.h"
#include "rules/combat/combat.h"
#include "rules/expedition/departure_loadout.h"
#include "rules/expedition/exploration.h"
#include "rules/menu/new_shop.h"
#include "screens/day/shop_main.h"
#include "screens/expedition/exploration_panel.h"
#include "stocked_shop.h"

namespace {

struct Fight {
    const TemporaryFolder folder;
    Scene scene{{480, 860}};
    ShopMain* game;

    void act(std::string (*step)(Exploration& outing)) {
        const std::string refusal =
            game->cycle.act(game->save_store, [step](DayCycle& copy) { return step(copy.exploration()); });
        if (refusal.empty()) return;
        fprintf(stderr, "%s\n", refusal.c_str());
        exit(1);
    }

    explicit Fight(Int items) {
        SaveStore store(folder.path + "shop");
        NewShop::open(store, "merchant", Dict());
        game = &scene.root().add<ShopMain>(store);
        GameState& state = game->state;
        const Int floor = state.inventories["shop"]["size"].cell().y;
        state.inventories.edit("shop")["size"] = Cell(10, 48);
        for (Int at = 0; at < (48 - floor) / 2 * 5 && std::ssize(state.items().dict()) < items; ++at) {
            const Int box = state.add_item("material_box", "shop", {at % 5 * 2, floor + at / 5 * 2});
            state.inventories.edit(state.inner_id(box))["size"] = Cell(6, 8);
            for (Int stack = 0; stack < 48; ++stack)
                state.add_item("scrap", state.inner_id(box), {stack % 6, stack / 6}, stack % 5 + 1);
        }
        act([](Exploration& outing) {
            outing.depart(DepartureLoadout::select_bag(outing.state), "morning", "homes");
            outing.meet(Combat::new_battle_five("homes", 100, 1, 2));
            return std::string();
        });
        scene.frame(0.01);  // a fight that he comes upon waits for him
        act([](Exploration& outing) { return outing.battle_action("pause", false); });
    }
};

// Of this thread's own work: a busy machine makes it wait.
double seconds_of(const std::function<void()>& work) {
    const auto now = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
    };
    const double before = now();
    work();
    return now() - before;
}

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
