// build/story: plays the game by script, see docs/stories.md.
#include "base/text.h"
#include "game.h"
#include "story/tell_stories.h"

namespace {

struct Game : Stage {
    void begin(Scene& scene) override { begin_game(scene); }

    std::string line(const std::string& command, const std::string& rest, bool& handled) override {
        bool of_the_world = is_one_of(command, {"state", "set", "add", "show", "restart"});
        bool of_a_grid = !rest.starts_with('"') && rest.find('[') != std::string::npos && command != "type";
        handled = of_the_world || of_a_grid;
        if (of_the_world) return format_text("\"%s\" has to wait until the shop opens", command);
        return of_a_grid ? "there are no grids with cells yet" : "";
    }
};

}  // namespace

int main(int count, char** words) {
    Game game;
    return tell_stories(game, count, words);
}
