// What the player sets for sound, picture and touch. The same page lies over home and over a running shop,
// which it also leads out of. Every change counts at once and is written.
#pragma once

#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/containers.h"
#include "rules/menu/game_preferences.h"

class Label;
class Main;
class MenuPopup;
class OpeningMenu;

class SettingsPage : public Column {
public:
    static void open(OpeningMenu& menu);
    static void open(Main& game);  // a shop that runs without a menu

    // At home there is no game.
    SettingsPage(MenuPopup& popup, Main* game, OpeningMenu* menu);

private:
    void _fill();
    Column& _add_group(const char* picture, const std::string& title);
    Row& _add_row(Column& group, const std::string& title);
    void _add_switch(Column& group, const std::string& title, const Preference<bool>& which,
                     const std::string& help = "");
    void _add_slider(Column& group, const std::string& title, const std::string& name,
                     const Preference<Int>& which);
    template <class T>
    struct Choice {
        const char* text;
        T value;
    };
    template <class T>
    void _add_choices(Column& group, const std::string& title, const std::string& name,
                      const Preference<T>& which, const std::vector<Choice<T>>& choices, Int chosen);
    void _add_footer();

    template <class T>
    void _set(const Preference<T>& which, const std::type_identity_t<T>& value);
    void _write(const std::string& done = "设置已保存");
    void _reset();
    void _return_home();
    void _save_and_exit();
    bool _may_leave();
    void _tell_why(const std::string& refusal);

    MenuPopup& _popup;
    Main* _game;
    OpeningMenu* _menu;
    const std::unique_ptr<GamePreferences> _own;  // without a menu
    GamePreferences& _preferences;
    Label* _status = nullptr;
};
