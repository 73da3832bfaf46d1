#include "game.h"

#include "engine/scene.h"
#include "engine/system.h"
#include "engine/tooltips.h"
#include "rules/menu/release_features.h"
#include "screens/day/shop_main.h"
#include "screens/kit/hasty_taps.h"
#include "screens/menu/background_music.h"
#include "screens/menu/opening_menu.h"

void begin_game(Scene& scene) {
    auto& menu = scene.root().add<OpeningMenu>();
    if (ReleaseFeatures::channel_gate(System::name())) menu.gate.activate(nullptr);  // its build has the SDK
    scene.root().add<BackgroundMusic>([&menu] { return menu.game() ? &menu.game()->cycle : nullptr; });
    scene.root().add<Tooltips>();
    scene.root().add<HastyTaps>();
}
