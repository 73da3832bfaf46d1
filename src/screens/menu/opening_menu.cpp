/*
 * Holds the game together: the street at the back, one page over it, at most one popup from
 * open_popup(), and the shop in play. play() frees the page, hides the street and adds the shop;
 * _leave_shop() undoes this once the shop signals that it is left, and goes home. Leaving the game
 * runs from request_exit() through _confirm_exit(), which closes the scene only when saving met no
 * refusal.
 */
#include "screens/menu/opening_menu.h"

#include "engine/label.h"
#include "engine/scene.h"
#include "rules/trade/dialogue_copy.h"
#include "screens/day/shop_main.h"
#include "screens/guide/new_player_guide.h"
#include "screens/kit/menu_popup.h"
#include "screens/menu/apply_preferences.h"
#include "screens/menu/main_menu_view.h"
#include "screens/menu/menu_environment.h"
#include "screens/menu/new_shop_pages.h"
#include "screens/menu/pelorin_access_gate.h"
#include "screens/menu/settings_page.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_help_sheet.h"

static constexpr int EXIT_LAYER = 170;  // over all of a shop, the end of its lease included

OpeningMenu::OpeningMenu()
    : Control("OpeningMenu"),
      gate({.is_busy = [this] { return _game && _game->busy(); },
            .save_before_exit = [this] { return save_before_exit(); },
            .quit = [] { Scene::get().close(); }}) {
    fill();
    settlements.write_into_both();
    _street = &add<MenuEnvironment>();
    add<PelorinAccessGate>(gate);
    apply_preferences(preferences);
    home();
}

// Pages

Control& OpeningMenu::open_page(std::function<void()> back) {
    close_popup();
    if (_page) _page->free();
    _page = &add<Control>("MenuPage");
    _page->fill();
    _page_back = std::move(back);
    return *_page;
}

void OpeningMenu::home(const std::string& refusal) {
    const std::string trouble = shops.trouble(preferences);
    // Set before the view is made, which reads it in its constructor. Trouble with the saves goes
    // before the refusal that was passed in.
    last_error = trouble.empty() ? refusal : trouble;
    open_page(nullptr).add<MainMenuView>(*this);
}

MenuPopup& OpeningMenu::open_popup(const std::string& title, std::function<void()> back) {
    close_popup();
    auto& popup = add<MenuPopup>(title);
    _popup = popup;
    // With a back of its own the popup isn't closed here, so back has to close or replace it.
    on(popup.dismissed, back ? std::move(back) : [this] { close_popup(); });
    return popup;
}

void OpeningMenu::close_popup() {
    if (_popup) _popup->free();
}

// Playing

void OpeningMenu::play(const std::string& prefix, Opened opened) {
    if (_game || !gate.can_play()) return;
    if (const std::string problem = shops.problem(prefix); !problem.empty()) return home(problem);
    close_popup();
    // A page is up whenever no shop is: the constructor and _leave_shop() both go home.
    _page->free();
    _page = nullptr;
    _street->set_visible(false);
    _game = &add<ShopMain>(shops.store(prefix));
    SavedShops::remember(preferences, prefix);
    // _leave_shop() frees the shop that sends this signal, hence on_later.
    on_later(_game->left, [this](Main::To where) {
        _leave_shop();
        if (where == Main::To::new_shop) NewShopPages::choose_job(*this);
    });
    on(_game->settings_wanted, [this] {
        if (!_game->occupied()) SettingsPage::open(*this);
    });
    if (opened != Opened::before || _game->save_blocked()) return;
    const bool is_guided = _game->front().guide.active();  // he has to read what to do next
    const std::string news = _game->news_on_return();
    // News is told in any case; the standing line is held back while the guide is active.
    if (!news.empty() || !is_guided) _game->front().toast(news.empty() ? DialogueCopy::line("S325") : news);
}

std::string OpeningMenu::return_home() {
    const std::string refusal = _game ? _game->leave() : "";
    if (!refusal.empty()) _game->front().toast(refusal);
    return refusal;
}

void OpeningMenu::_leave_shop() {
    if (!_game) return;
    close_popup();
    // The store goes back to shops before the game that holds it is freed.
    shops.store(_game->save_store.prefix) = _game->save_store;
    _game->free();
    _game = nullptr;
    _street->set_visible(true);
    home();
}

// The end

void OpeningMenu::request_exit() {
    if (_exit) return;
    if (_game)
        _game->front().help_sheet.close();
    else
        close_popup();  // its place is taken
    auto& dialog = add<MenuPopup>("准备打烊？", EXIT_LAYER);
    _exit = dialog;
    on(dialog.dismissed, [&dialog] { dialog.free(); });
    dialog.add_text("要暂时离开小店吗？", 20).align = Align::center;
    const bool is_lost = _game && _game->save_blocked(), saves = _game && !is_lost;
    const std::string note = is_lost ? _game->last_save_error()
                             : saves ? "退出前会保存当前进度。"
                                     : "下次回来，可以继续经营你的小店。";
    dialog.add_text(note, 16, "ExitNotice").align = Align::center;
    auto& answers = dialog.footer().add<Row>(10.f);
    wood_button(answers, "继续游玩", "CancelExit", [&dialog] { dialog.free(); }, true).take_focus();
    wood_button(answers, saves ? "保存并退出" : "退出游戏", "ConfirmExit", [this] { _confirm_exit(); });
    // Hidden until _confirm_exit() meets a refusal.
    wood_button(dialog.footer(), "不再保存，直接退出", "ExitUnsaved", [] {
        Scene::get().close();
    }).set_visible(false);
}

std::string OpeningMenu::save_before_exit() { return save_all(_game, preferences); }

std::string OpeningMenu::save_all(Main* game, const GamePreferences& preferences) {
    // The shop goes first: if it refuses, the preferences aren't saved either. Without a game only
    // they are saved.
    if (std::string refusal = game ? game->save_before_leaving() : ""; !refusal.empty()) return refusal;
    return preferences.save() ? "" : "设置保存失败，请检查存储空间后重试。";
}

void OpeningMenu::_confirm_exit() {
    const std::string refusal = save_before_exit();
    if (refusal.empty()) return Scene::get().close();
    if (!_exit) return;
    _exit->find_below<Label>("ExitNotice")
        ->set_text("未退出：" + refusal + "\n也可以直接退出，下次从上一份存档继续。");
    _exit->find_below<Control>("ExitUnsaved")->set_visible(true);
}

bool OpeningMenu::back() {
    // _game is tested first because play() leaves _page_back as it was. On the home page
    // _page_back is empty, so going back asks about leaving there too.
    if (_game || !_page_back)
        request_exit();
    else
        _page_back();
    return true;
}

// Who closes the window while he is asked has answered.
bool OpeningMenu::may_close() {
    // The answer is false in every case, and the game ends through Scene::close() in
    // _confirm_exit(). A first try to close brings up the question; a second, while it is open,
    // saves and closes.
    if (_exit)
        _confirm_exit();
    else if (gate.can_play())
        request_exit();
    return false;
}
