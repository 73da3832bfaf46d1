#include "game.h"

#include "base/files.h"
#include "base/outside.h"
#include "base/text.h"
#include "engine/control.h"
#include "engine/tooltips.h"
#include "rules/menu/game_preferences.h"
#include "rules/menu/new_shop.h"
#include "rules/trade/dialogue_copy.h"
#include "screens/day/shop_main.h"
#include "screens/kit/hasty_taps.h"
#include "screens/menu/apply_preferences.h"
#include "screens/menu/background_music.h"
#include "screens/shop/shop_front.h"

namespace {

constexpr const char* FIRST_PROFESSION = "merchant";

// The prefix of the shop that was played last; empty when there is none.
std::string last_shop() {
    static constexpr std::string_view SLOT = ".0.sav";  // or 1
    std::string last;
    Int changed = -1;
    for (const Files::Entry& file : Files::list(Files::data_folder())) {
        if (!file.name.ends_with(".sav") || file.name.size() <= SLOT.size() || file.changed < changed)
            continue;
        std::string prefix = Files::data_folder() + file.name.substr(0, file.name.size() - SLOT.size());
        if (!SaveStore::is_shop(prefix)) continue;
        last = prefix;
        changed = file.changed;
    }
    return last;
}

// Keeps one shop at a time, and opens another one when the player leaves it for good.
class Game : public Control {
public:
    Game() : Control("Game") {
        fill();
        apply_preferences(_preferences);
        std::string prefix = last_shop();
        prefix.empty() ? _open_new() : _go_on(prefix);
    }

    // Of the shop that is played.
    const DayCycle* day() const {
        const auto* shop = find<ShopMain>("*");
        return shop ? &shop->cycle : nullptr;
    }

private:
    void _open_new() {
        const std::string name =
            format_text("opening_%d_%d", static_cast<Int>(Outside::unix_time()), Outside::microseconds());
        _play(SaveStore(Files::data_folder() + name), *NewShop::first_morning(FIRST_PROFESSION, Dict()));
    }

    void _go_on(const std::string& prefix) {
        ShopMain& shop = _play(SaveStore(prefix));
        if (!shop.save_blocked()) shop.front().toast(DialogueCopy::line("S325"));
    }

    template <class... Beginning>
    ShopMain& _play(Beginning&&... beginning) {
        free_children();
        auto& shop = add<ShopMain>(std::forward<Beginning>(beginning)...);
        on_later(shop.new_shop_wanted, [this] { _open_new(); });
        return shop;
    }

    GamePreferences _preferences;
};

}  // namespace

void begin_game(Scene& scene) {
    const Game& game = scene.root().add<Game>();
    scene.root().add<BackgroundMusic>([&game] { return game.day(); });
    scene.root().add<Tooltips>();
    scene.root().add<HastyTaps>();
}
