#include "game.h"

#include "base/files.h"
#include "base/outside.h"
#include "base/text.h"
#include "engine/control.h"
#include "engine/tooltips.h"
#include "rules/menu/game_preferences.h"
#include "rules/menu/new_shop.h"
#include "rules/menu/saved_shops.h"
#include "rules/trade/dialogue_copy.h"
#include "screens/day/shop_main.h"
#include "screens/menu/apply_preferences.h"
#include "screens/shop/shop_front.h"

namespace {

constexpr const char* FIRST_PROFESSION = "merchant";

// Keeps one shop at a time, and opens another one when the player leaves it for good.
class Game : public Control {
public:
    Game() : Control("Game") {
        fill();
        apply_preferences(_preferences);
        _begin();
    }

private:
    void _begin() {
        const auto shops = SavedShops::saves();
        if (shops && shops->empty()) return _open_new();
        // Until it was remembered which one he played last, a new shop always took the place of the others.
        if (shops && _preferences.get(GamePreferences::ACTIVE) == SaveStore::FIRST_SHOP)
            SavedShops::remember(_preferences, shops->back());
        _go_on(SavedShops::to_continue(_preferences).prefix);
    }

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
        SavedShops::remember(_preferences, shop.save_store.prefix);
        on_later(shop.new_shop_wanted, [this] { _open_new(); });
        return shop;
    }

    GamePreferences _preferences;
};

}  // namespace

void begin_game(Scene& scene) {
    scene.root().add<Game>();
    scene.root().add<Tooltips>();
}
