#include "game.h"

#include "engine/scene.h"
#include "engine/tooltips.h"
#include "screens/day/shop_main.h"
#include "screens/menu/background_music.h"
#include "screens/menu/opening_menu.h"

void begin_game(Scene& scene) {
    const auto& menu = scene.root().add<OpeningMenu>();
    scene.root().add<BackgroundMusic>([&menu] { return menu.game() ? &menu.game()->cycle : nullptr; });
    scene.root().add<Tooltips>();
}
