// Searching, for a player who has been everywhere: every room of the town lies in his save, and he is
// insured.
#include <benchmark/benchmark.h>

#include "base/temporary_folder.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/expedition/survival.h"
#include "rules/menu/new_shop.h"

namespace {

// Times one search in a world that has grown large, with its save, and then the save alone, so
// that the two times show how much of the first is the file. Explorer walks through the places
// that have rooms and ends in the market. From there a search is tried on a snapshot, its world is
// written to disk, and only then does the cycle take it over.
void check(const std::string& refusal) {
    if (refusal.empty()) return;
    fprintf(stderr, "%s\n", refusal.c_str());
    exit(1);
}

struct Explorer {
    Explorer() {
        check(NewShop::open(store, "merchant", Dict()));
        check(cycle.load_from(store));
        for (const ExplorationLocations::Place& place : ExplorationLocations::places()) {
            if (place.rooms == 0 || place.id == "market") continue;
            town.unlock_place(place.id);
            walk_through(place.id);
            town.finish_return("withdrawn");
        }
        // The market comes last and without finish_return, so the trip is still under way when the
        // searching begins.
        walk_through("market");
        check(cycle.restore(cycle.snapshot()));
    }

    void rest() {
        cycle.survival().stamina = 100;
        shop.state.minute = GameState::MORNING;
        shop.state.cash = 1000;
    }
    void walk_through(const std::string& place) {
        rest();
        check(town.depart(shop.state.first_of("bag"), "morning", place, place == "market"));
        while (true) {
            if (town.record["status"] == "combat") {  // whoever was there has gone
                town.record.set("status", "route");
                town.record.set("battle", Dict());
                town.record.edit("cleared").push(town.current_node());
            }
            rest();
            // The first refusal ends the walk, whatever its reason, so he is rested before each
            // step.
            if (!ExplorationStages::next(town, town.current_node()).empty()) return;
        }
    }

    TemporaryFolder folder;
    SaveStore store{folder.path + "outing_bench"};
    Shop shop;
    DayCycle& cycle = shop.cycle;
    Exploration& town = cycle.exploration();
};

// Built at the first call and then kept, so the long walk is made once for both functions.
const Explorer& explorer() {
    static const Explorer EXPLORER;
    return EXPLORER;
}

std::string search(DayCycle& copy) {
    Exploration& town = copy.exploration();
    const List points = town.search_points();
    for (const Value& point : points.list())
        if (!point["searched"].flag()) return town.search_point(point["id"]);
    // This counts as a refusal, so the caller's check ends the run before an empty search could be
    // timed.
    return "nothing is left";
}

void search_with_its_file(benchmark::State& state) {
    Explorer& player = const_cast<Explorer&>(explorer());
    const SaveSnapshot before = player.cycle.snapshot();
    for (auto _ : state) {
        const Trial trial = try_out(before, search);
        check(trial.error);
        check(player.store.write(trial.completed.world()));
        check(player.cycle.commit(trial));
    }
    // The library may call this function several times to settle its number of passes, and each
    // call has to find the same point still unsearched.
    check(player.cycle.restore(before));
}

void only_its_file(benchmark::State& state) {
    Explorer& player = const_cast<Explorer&>(explorer());
    const Value world = player.cycle.snapshot().world();
    for (auto _ : state) check(player.store.write(world));
}

BENCHMARK(search_with_its_file)->UseRealTime()->Unit(benchmark::kMicrosecond);
BENCHMARK(only_its_file)->UseRealTime()->Unit(benchmark::kMicrosecond);

}  // namespace
