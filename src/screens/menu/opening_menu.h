// The game from its first picture to its last: home, the pages on which shops are opened, kept and closed,
// and the shop that is being played.
//
// A page lies over the street and takes the place of the one before; a popup lies over it, or over the shop.
// Both are functions in files of their own:
//
//     MenuPopup& popup = menu.open_popup("玩家QQ群");
//     popup.add_text(number, 30);
//     wood_button(popup.footer(), "复制群号", "CopyQQGroup", [&] { … }, true);
#pragma once

#include <functional>
#include <string>

#include "engine/control.h"
#include "rules/menu/game_preferences.h"
#include "rules/menu/pelorin_gate.h"
#include "rules/menu/saved_shops.h"
#include "rules/menu/shop_settlement.h"

class Main;
class MenuEnvironment;
class MenuPopup;
class ShopMain;

class OpeningMenu : public Control {
public:
    OpeningMenu();

    GamePreferences preferences;  // the one copy, for the menu and the shop
    SavedShops shops;
    ShopSettlement settlements;
    PelorinGate gate;

    // Shops are known by the prefix of their saves. One that can't be played leads home, which says so.
    enum class Opened { before, just_now };
    void play(const std::string& prefix, Opened opened = Opened::before);
    ShopMain* game() const { return _game; }
    std::string return_home();  // out of the shop, which is saved. Why not, or "".

    void home(const std::string& refusal = "");  // why he is back
    std::string last_error;                      // what home says above its buttons

    // An empty page, and where the way back leads from it.
    Control& open_page(std::function<void()> back);
    // There is one popup at a time. Dismissed, it closes, or goes where `back` leads.
    MenuPopup& open_popup(const std::string& title, std::function<void()> back = nullptr);
    void close_popup();

    // The game ends when the player says so, and all is saved.
    void request_exit();
    std::string save_before_exit();
    static std::string save_all(Main* game, const GamePreferences& preferences);  // why it can't, or ""

    bool back() override;
    bool may_close() override;

private:
    void _leave_shop();
    void _confirm_exit();

    MenuEnvironment* _street;  // behind all pages
    Control* _page = nullptr;
    std::function<void()> _page_back;
    ShopMain* _game = nullptr;
    Weak<MenuPopup> _popup, _exit;
};
