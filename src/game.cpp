#include "game.h"

#include "engine/scene.h"
#include "engine/tooltips.h"
#include "screens/menu/opening_menu.h"

void begin_game(Scene& scene) {
    scene.root().add<OpeningMenu>();
    scene.root().add<Tooltips>();
}
