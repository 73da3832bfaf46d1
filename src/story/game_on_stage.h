// The game itself, for stories to play.
#pragma once

#include "game.h"
#include "rules/menu/new_shop.h"
#include "rules/menu/opening_profiles.h"
#include "screens/day/shop_main.h"
#include "screens/menu/opening_menu.h"
#include "story/story.h"

struct GameOnStage : Stage {
    static OpeningMenu& menu() { return *Scene::get().root().find<OpeningMenu>("OpeningMenu"); }

    void begin(Scene& scene) override { begin_game(scene); }
    DayCycle* shop() override { return menu().game() ? &menu().game()->cycle : nullptr; }
    std::string open_shop(const std::string& profession) override {
        if (menu().game()) return "a shop is open already";
        if (!OpeningProfiles::is_profession(profession)) return "no such profession";
        const OpenedShop opened = NewShop::open_next(menu().settlements, profession, Dict());
        if (opened.error.empty()) menu().play(opened.prefix, OpeningMenu::Opened::just_now);
        return opened.error;
    }
};
