// layer_window STORY... plays the layer's own window by script, as docs/stories.md tells. Without a story it
// opens the window, to be touched by hand.
#include <cstdio>

#include "engine/app.h"
#include "shelf.h"
#include "story/tell_stories.h"
#include "window.h"

namespace {

struct Stand : Stage {
    void begin(Scene& scene) override { open_window(scene); }
    Rect part(Control& control, const std::string& part) override {
        auto* shelf = dynamic_cast<Shelf*>(&control);
        int column = 0, row = 0;
        if (!shelf || std::sscanf(part.c_str(), "[%d,%d]", &column, &row) != 2) return {};
        Rect cell = shelf->place_of({column, row});
        Transform way = shelf->window_transform();
        return {way * cell.position, cell.size * way.scale().x};
    }
};

}  // namespace

int main(int count, char** words) {
    Stand stand;
    if (count > 1) return tell_stories(stand, count, words);
    std::string problem = App::run("打烊之后", open_window);
    if (!problem.empty()) std::fprintf(stderr, "%s\n", problem.c_str());
    return problem.empty() ? 0 : 1;
}
