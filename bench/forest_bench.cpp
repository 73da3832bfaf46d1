// The wood: a look into it, and a walk along the trail as far as the game itself has to work for it.
#include <benchmark/benchmark.h>

#include "base/own_time.h"
#include "engine/app.h"
#include "engine/scene.h"
#include "rules/hunting/forest_ground.h"
#include "screens/hunting/trail_woodland.h"

namespace {

struct Walker {
    Walker() : view(scene.root().add<WorldView>(std::make_shared<World>())) {
        view.fill();
        view.camera().degrees = 55;
        view.camera().far = 145;
    }
    void go_to(double s) {
        view.camera().at = ForestGround::center(s) + vec3(0, 1.42f, 0);
        woodland.update(view);
        view.refresh();
    }

    Scene scene{{480, 860}};
    WorldView& view;
    TrailWoodland woodland{view.world(), 2};
};

}  // namespace

static void look_into_the_wood(benchmark::State& run) {
    Walker walker;
    walker.go_to(static_cast<double>(run.range(0)));
    App::take_picture(walker.scene, 480, 860);  // the driver translates its programs once
    std::size_t triangles = 0, calls = 0;
    for (const auto& crowd : walker.view.world().crowds())
        for (const Model::Part& part : crowd->model().parts) {
            triangles += part.mesh.corners.size() / 3 * crowd->places().size();
            calls += !crowd->places().empty();
        }
    for (auto _ : run) {
        walker.view.refresh();
        if (App::take_picture(walker.scene, 480, 860).width == 0)
            return run.SkipWithError("nothing can be drawn here");
    }
    run.counters["triangles"] = static_cast<double>(triangles);
    run.counters["calls"] = static_cast<double>(calls);
}
// One look into each of its groves: oaks and birches, mostly birches, mostly spruces.
BENCHMARK(look_into_the_wood)->Arg(5)->Arg(160)->Arg(270)->UseRealTime()->Unit(benchmark::kMillisecond);

// 200 m at 60 frames a second; the longest frame counts.
static void walk_through_the_wood(benchmark::State& run) {
    double longest = 0;
    for (auto _ : run) {
        Walker walker;
        walker.go_to(0);
        for (double s = 0; s < 200; s += 2 / 60.0) {
            longest = std::max(longest, 1000 * seconds_of([&] { walker.go_to(s); }));
        }
    }
    run.counters["longest_frame_ms"] = longest;
}
BENCHMARK(walk_through_the_wood)->Unit(benchmark::kMillisecond);
