// The game itself, for stories to play.
#pragma once

#include "game.h"
#include "rules/menu/new_shop.h"
#include "rules/menu/opening_profiles.h"
#include "screens/day/shop_main.h"
#include "screens/menu/opening_menu.h"
#include "screens/plain/plain_shop.h"
#include "story/arrangements.h"
#include "story/story.h"

struct GameOnStage : Stage {
    static OpeningMenu& menu() { return *Scene::get().root().find<OpeningMenu>("OpeningMenu"); }
    static PlainShop* plain_shop() { return Scene::get().root().find<PlainShop>("PlainShop"); }

    void begin(Scene& scene) override { is_plain ? begin_plain_shop(scene) : begin_game(scene); }
    DayCycle* shop() override {
        if (PlainShop* shop = plain_shop()) return &shop->cycle;
        return menu().game() ? &menu().game()->cycle : nullptr;
    }
    std::string perform(const std::string& action, const Value& argument) override {
        Main* game = plain_shop() ? static_cast<Main*>(plain_shop()) : menu().game();
        if (!game) return "no shop is running";
        return game->act(action, argument);
    }
    std::string open_shop(const std::string& wanted) override {
        if (plain_shop() || menu().game()) return "a shop is open already";
        static constexpr std::string_view WITH_COURSE = " guided";
        const bool is_guided = wanted.ends_with(WITH_COURSE);
        const std::string profession = wanted.substr(0, wanted.size() - (is_guided ? WITH_COURSE.size() : 0));
        if (!OpeningProfiles::is_profession(profession)) return "no such profession";
        const OpenedShop opened = NewShop::open_next(menu().shops, menu().settlements, profession, Dict());
        if (opened.error.empty()) menu().play(opened.prefix, OpeningMenu::Opened::just_now);
        if (menu().game() && !is_guided) need_no_guidance(*shop());
        return opened.error;
    }
};
