// build/story: plays the game by script, see docs/stories.md.
#include "engine/scene.h"
#include "game.h"
#include "rules/menu/new_shop.h"
#include "rules/menu/opening_profiles.h"
#include "screens/day/shop_main.h"
#include "screens/menu/opening_menu.h"
#include "story/tell_stories.h"

namespace {

struct Game : Stage {
    void begin(Scene& scene) override { begin_game(scene); }
    DayCycle* shop() override {
        const auto* menu = Scene::get().root().find<OpeningMenu>("OpeningMenu");
        return menu && menu->game() ? &menu->game()->cycle : nullptr;
    }
    std::string open_shop(const std::string& profession) override {
        auto& menu = *Scene::get().root().find<OpeningMenu>("OpeningMenu");
        if (menu.game()) return "a shop is open already";
        if (!OpeningProfiles::is_profession(profession)) return "no such profession";
        const OpenedShop opened = NewShop::open_next(menu.settlements, profession, Dict());
        if (opened.error.empty()) menu.play(opened.prefix, OpeningMenu::Opened::just_now);
        return opened.error;
    }
};

}  // namespace

int main(int count, char** words) {
    Game game;
    return tell_stories(game, count, words);
}
