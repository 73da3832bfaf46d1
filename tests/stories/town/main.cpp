// town_window STORY... plays the pages of the town by script, on small records of their own, as
// docs/stories.md tells. Without a story it opens the window, to be touched by hand.
#include <cstdio>

#include "engine/app.h"
#include "story/tell_stories.h"
#include "window.h"

namespace {

struct Town : Stage {
    void begin(Scene& scene) override { open_window(scene); }
};

}  // namespace

int main(int count, char** words) {
    Town town;
    if (count > 1) return tell_stories(town, count, words);
    std::string problem = App::run("镇上", open_window);
    if (!problem.empty()) std::fprintf(stderr, "%s\n", problem.c_str());
    return problem.empty() ? 0 : 1;
}
