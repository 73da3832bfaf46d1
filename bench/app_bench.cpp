// How soon after the start a player sees the shop.
#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

#include "base/content.h"
#include "engine/app.h"
#include "game.h"

// In a new process each time, which writes a byte when the picture is there. It comes first: later ones would
// find fonts and pictures in memory.
static void start_to_first_picture(benchmark::State& run) {
    for (auto _ : run) {
        int ends[2];
        if (pipe(ends) != 0) return run.SkipWithError("no pipe");
        pid_t child = fork();
        if (child == 0) {
            Content::load_everything();
            Scene scene({480, 860});
            begin_game(scene);
            if (App::take_picture(scene, 480, 860).width > 0) (void)!write(ends[1], "!", 1);
            _exit(0);
        }
        close(ends[1]);
        char seen;
        bool drawn = read(ends[0], &seen, 1) == 1;
        run.PauseTiming();
        close(ends[0]);
        waitpid(child, nullptr, 0);
        run.ResumeTiming();
        if (!drawn) return run.SkipWithError("nothing can be drawn here");
    }
}
BENCHMARK(start_to_first_picture)->UseRealTime()->Unit(benchmark::kMillisecond);
