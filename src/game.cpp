#include "game.h"

#include "base/files.h"
#include "engine/scene.h"
#include "engine/system.h"
#include "engine/tooltips.h"
#include "rules/menu/game_preferences.h"
#include "rules/menu/new_shop.h"
#include "rules/menu/release_features.h"
#include "rules/menu/saved_shops.h"
#include "screens/day/shop_main.h"
#include "screens/kit/hasty_taps.h"
#include "screens/menu/apply_preferences.h"
#include "screens/menu/background_music.h"
#include "screens/menu/new_shop_pages.h"
#include "screens/menu/opening_menu.h"
#include "screens/menu/settings_page.h"
#include "screens/plain/plain_shop.h"

static void add_company(Scene& scene, std::function<const DayCycle*()> day) {
    scene.root().add<BackgroundMusic>(std::move(day));
    scene.root().add<Tooltips>();
    scene.root().add<HastyTaps>();
}

static OpeningMenu& open_menu(Scene& scene) {
    auto& menu = scene.root().add<OpeningMenu>();
    if (ReleaseFeatures::channel_gate(System::name())) menu.gate.activate(nullptr);  // its build has the SDK
    add_company(scene, [&menu] { return menu.game() ? &menu.game()->cycle : nullptr; });
    return menu;
}

void begin_game(Scene& scene) { open_menu(scene); }

// The one that the menu would go on with, even if it can't be read: there the player may start over. Without
// any, a new one, which never takes the place of a shop that has closed.
static PlainShop& open_plain_shop(Node& root, GamePreferences& preferences,
                                  const std::vector<std::string>& shops) {
    SavedShops saved;
    const auto [played, save] = saved.to_continue(preferences);
    const bool goes_on = !save.is_nothing() || std::ranges::find(shops, played) != shops.end();
    const std::string prefix = goes_on ? played : NewShop::unused_prefix(std::string(SaveStore::FIRST_SHOP));
    SavedShops::remember(preferences, prefix);
    return goes_on ? root.add<PlainShop>(saved.store(prefix))
                   : root.add<PlainShop>(SaveStore(prefix), NewShop::plain_first_morning());
}

void begin_plain_shop(Scene& scene) {
    GamePreferences preferences;
    apply_preferences(preferences);
    const auto shops = SavedShops::saves();
    if (!shops) return void(open_menu(scene));  // says why, and has the way out
    PlainShop& shop = open_plain_shop(scene.root(), preferences, *shops);
    add_company(scene, [&shop] { return &shop.cycle; });
    shop.on(shop.settings_wanted, [&shop] {
        if (!shop.occupied()) SettingsPage::open(shop);
    });
    scene.root().on_later(shop.left, [&scene](Main::To where) {
        scene.root().free_children();
        OpeningMenu& menu = open_menu(scene);
        if (where == Main::To::new_shop) NewShopPages::choose_job(menu);
    });
}
