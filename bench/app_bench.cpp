// How soon a player sees what he waits for: the first picture of the game, and that of a new shop.
#include <benchmark/benchmark.h>
#include <chrono>
#include <sys/wait.h>
#include <unistd.h>

#include "base/content.h"
#include "base/temporary_folder.h"
#include "engine/app.h"
#include "engine/button.h"
#include "game.h"

namespace {

class Player {
public:
    Player() {
        Content::load_everything();
        _scene.emplace(Size{480, 860});
        begin_game(*_scene);
    }
    void tap(const char* name) {
        _scene->root().find_below<Button>(name)->press();
        _scene->frame(0);
    }
    bool looks() { return App::take_picture(*_scene, 480, 860).width > 0; }

private:
    std::optional<Scene> _scene;
};

double seconds_of(const std::function<bool()>& work) {
    const auto began = std::chrono::steady_clock::now();
    if (!work()) return -1;
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
}

// In a new process each time: later ones would find fonts and pictures in memory. It writes the seconds that
// it took.
void measure(benchmark::State& run, double (*work)()) {
    for (auto _ : run) {
        const TemporaryFolder folder;
        int ends[2];
        if (pipe(ends) != 0) return run.SkipWithError("no pipe");
        const pid_t child = fork();
        double seconds = 0;
        if (child == 0) {
            seconds = work();
            (void)!write(ends[1], &seconds, sizeof seconds);
            _exit(0);
        }
        close(ends[1]);
        const bool told = read(ends[0], &seconds, sizeof seconds) == sizeof seconds;
        close(ends[0]);
        waitpid(child, nullptr, 0);
        if (!told || seconds < 0) return run.SkipWithError("nothing can be drawn here");
        run.SetIterationTime(seconds);
    }
}

// Within 0.3 s.
void start_to_first_picture(benchmark::State& run) {
    measure(run, [] { return seconds_of([] { return Player().looks(); }); });
}
BENCHMARK(start_to_first_picture)->UseManualTime()->Unit(benchmark::kMillisecond);

// Within 0.1 s of the tap on its door.
void door_to_new_shop(benchmark::State& run) {
    measure(run, [] {
        Player player;
        player.looks();
        for (const char* step : {"NewShop", "OpeningNext", "ConfirmSupplies"}) player.tap(step);
        return seconds_of([&] {
            player.tap("BeginOpening");
            return player.looks();
        });
    });
}
BENCHMARK(door_to_new_shop)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
