// What a look into space costs, with the picture of it: everything is drawn anew, as while it moves.
#include <benchmark/benchmark.h>

#include "engine/app.h"
#include "engine/models.h"
#include "engine/world_view.h"
#include "screens/aquarium/aquarium_tank.h"
#include "screens/fishing/lighting.h"
#include "screens/fishing/rod.h"
#include "screens/fishing/species_motion.h"

static void frame_with_rod_and_fish(benchmark::State& run) {
    Scene scene({480, 860});
    auto& view = scene.root().add<WorldView>(std::make_shared<World>());
    view.fill();
    view.set_fineness(1);
    Lighting::light_world(view.world(), true);
    view.world().behind = World::Behind::nothing;
    Figure& fish = view.world().add(SpeciesMotion::model("carp"));
    fish.place = placed({0, 0, 3.4f}, {}, 0.8f);
    const SpeciesBinding binding = SpeciesMotion::bind(fish, "carp");
    Rod rod(view.world(), "guitao");
    rod.figure.place = placed({-1.65f, -4.2f, 0}, turn_of({-6, 18, -20}));
    App::take_picture(scene, 480, 860);  // the driver translates its programs once
    double time = 0;
    for (auto _ : run) {
        SpeciesMotion::apply_landing(binding, time += 1 / 60.0);
        rod.pose(0.8 + 0.2 * std::sin(19 * time), 0, time);
        view.world().refresh();
        if (App::take_picture(scene, 480, 860).width == 0)
            return run.SkipWithError("nothing can be drawn here");
    }
}
BENCHMARK(frame_with_rod_and_fish)->UseRealTime()->Unit(benchmark::kMillisecond);

static std::vector<Value> five_kinds() {
    std::vector<Value> fish;
    for (const char* id : {"koi", "clownfish", "carp", "mandarin", "trout"})
        fish.push_back(
            Dict{{"uid", std::ssize(fish) + 20}, {"state", Dict{{"species_id", id}, {"fish_mass_g", 1200}}}});
    return fish;
}

// As on the first look in a run: later the models are there, and their rounds are known.
static void tank_with_five_new_kinds(benchmark::State& run) {
    for (auto _ : run) {
        AquariumTank tank;
        tank.settle(five_kinds());
        while (tank.world()->figures().size() <= five_kinds().size()) tank.advance(0);
    }
}
BENCHMARK(tank_with_five_new_kinds)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);

static void tank_moves(benchmark::State& run) {  // without its picture
    AquariumTank tank;
    tank.settle(five_kinds());
    for (auto _ : run) tank.advance(1 / 60.0);
}
BENCHMARK(tank_moves)->Unit(benchmark::kMicrosecond);
