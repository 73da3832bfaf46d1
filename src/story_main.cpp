// build/story: plays the game by script, see docs/stories.md.
#include "base/text.h"
#include "game.h"
#include "story/tell_stories.h"

namespace {

struct Game : Stage {
    void begin(Scene& scene) override { begin_game(scene); }

    std::string line(const std::string& command, const std::string&, bool& handled) override {
        handled = is_one_of(command, {"state", "set", "add", "show", "restart"});
        return handled ? format_text("\"%s\" has to wait until the shop opens", command) : "";
    }
};

}  // namespace

int main(int count, char** words) {
    Game game;
    return tell_stories(game, count, words);
}
