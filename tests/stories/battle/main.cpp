// battle_window STORY... plays a fight by script, as docs/stories.md tells. Without a story it
// opens the window, to be touched by hand.
#include <cstdio>

#include "engine/app.h"
#include "story/tell_stories.h"
#include "window.h"

namespace {

struct Stand : Stage {
    void begin(Scene& scene) override { open_window(scene); }
};

}  // namespace

int main(int count, char** words) {
    Stand stand;
    if (count > 1) return tell_stories(stand, count, words);
    std::string problem = App::run("练习场", open_window);
    if (!problem.empty()) std::fprintf(stderr, "%s\n", problem.c_str());
    return problem.empty() ? 0 : 1;
}
