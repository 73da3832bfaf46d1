// build/story: plays the game by script, see docs/stories.md.
#include "game.h"
#include "screens/day/shop_main.h"
#include "story/tell_stories.h"

namespace {

struct Game : Stage {
    void begin(Scene& scene) override { begin_game(scene); }
    DayCycle* shop() override {
        auto* running = Scene::get().root().find_below<ShopMain>("ShopMain");
        return running ? &running->cycle : nullptr;
    }
};

}  // namespace

int main(int count, char** words) {
    Game game;
    return tell_stories(game, count, words);
}
