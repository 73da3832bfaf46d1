#include "screens/menu/settings_page.h"

#include "base/text.h"
#include "engine/drop_down.h"
#include "engine/label.h"
#include "engine/picture_view.h"
#include "engine/scene.h"
#include "engine/slider.h"
#include "engine/switch.h"
#include "screens/day/shop_main.h"
#include "screens/guide/book_visual_style.h"
#include "screens/kit/dropdown_style.h"
#include "screens/kit/menu_popup.h"
#include "screens/kit/skins.h"
#include "screens/menu/apply_preferences.h"
#include "screens/menu/opening_menu.h"

using Choices = GamePreferences;

static constexpr float CHOICE_WIDTH = 172, VALUE_WIDTH = 44, ROW_HEIGHT = 44;

// Ink, wood and moss on paper.
static Theme paper() {
    static constexpr Color INK = 0x4a3826, WOOD = 0x8d6334, PLATE = 0xd9c08e, MOSS = 0x6f8347,
                           LIGHT = 0xf8ecc9;
    Theme theme;
    DropdownStyle::apply(theme, DropdownStyle::Palette::settings);
    theme.label = {.font = Font{17}, .color = INK};
    theme.button = theme.drop_down = {.font = Font{15},
                                      .normal = Box::flat(LIGHT, WOOD, 1, 3, {10, 8}),
                                      .hover = Box::flat(LIGHT.lightened(0.3f), WOOD, 1, 3, {10, 8}),
                                      .pressed = Box::flat(PLATE, WOOD, 1, 3, {10, 8}),
                                      .color = INK,
                                      .color_hover = INK,
                                      .color_pressed = INK};
    const Box none = Box::empty();
    theme.choice = {.font = Font{17},
                    .normal = none,
                    .hover = none,
                    .pressed = none,
                    .color = INK,
                    .color_hover = INK,
                    .color_pressed = INK};
    theme.toggle = {.off = Box::flat(PLATE, WOOD, 1, 13), .on = Box::flat(MOSS, INK, 1, 13), .mark = LIGHT};
    theme.slider.track = Box::flat(PLATE, WOOD, 1, 5);
    theme.slider.filled = Box::flat(MOSS, INK, 1, 5);
    theme.slider.grip = theme.slider.grip_hover = theme.slider.grip_pressed = Theme::standard().slider.grip;
    theme.slider.grip->fill = theme.slider.grip_hover->fill = LIGHT;
    theme.slider.grip_pressed->fill = PLATE;
    for (auto* grip : {&theme.slider.grip, &theme.slider.grip_hover, &theme.slider.grip_pressed})
        (*grip)->border = WOOD;
    return theme;
}

void SettingsPage::open(OpeningMenu& menu) {
    MenuPopup& popup = menu.open_popup("小店设置");
    popup.body().add<SettingsPage>(popup, menu.game(), &menu);
}

void SettingsPage::open(Main& game) {
    auto& popup = game.add<MenuPopup>("小店设置");
    popup.on(popup.dismissed, [&popup] { popup.free(); });
    popup.body().add<SettingsPage>(popup, &game, nullptr);
}

SettingsPage::SettingsPage(MenuPopup& popup, Main* game, OpeningMenu* menu)
    : Column(8.f, "SettingsPage"),
      _popup(popup),
      _game(game),
      _menu(menu),
      _own(menu ? nullptr : std::make_unique<GamePreferences>()),
      _preferences(menu ? menu->preferences : *_own) {
    set_theme(paper());
    BookVisualStyle::decorate_close(popup.close_button());
    _fill();
}

void SettingsPage::_fill() {
    Column& sound = _add_group("menu/sound", "声音");
    _add_switch(sound, "静音", Choices::MUTE);
    _add_slider(sound, "总音量", "MasterVolume", Choices::VOLUME);
    _add_switch(sound, "背景音乐", Choices::MUSIC_ENABLED);
    _add_slider(sound, "音乐音量", "MusicVolume", Choices::MUSIC_VOLUME);

    Column& picture = _add_group("menu/picture", "画面");
    _add_choices<Int>(picture, "帧率", "FrameRate", Choices::FPS, {{"流畅 · 60帧", 60}, {"省电 · 30帧", 30}},
                      _preferences.get(Choices::FPS) == 30 ? 1 : 0);

    Column& touch = _add_group("menu/touch", "操作");
    _add_switch(touch, "触感反馈", Choices::VIBRATION, "手机点击铃铛时轻震，需设备支持。");
    _add_switch(touch, "客人对白自动继续", Choices::AUTO_DIALOGUE, "读完后自动进入下一句；关闭后手动点击。");
    const double hold = _preferences.get(Choices::HOLD);
    const Int length = hold < 0.8 ? 0 : hold > 1 ? 2 : 1;
    _add_choices<double>(touch, "拉杆长按", "HoldDuration", Choices::HOLD,
                         {{"0.6秒", 0.6}, {"0.85秒", 0.85}, {"1.2秒", 1.2}}, length);
    _add_choices<Int>(touch, "物品长按", "ItemDragDuration", Choices::ITEM_DRAG_HOLD_MS,
                      {{"直接拖动", 0}, {"0.1秒", 100}},
                      _preferences.get(Choices::ITEM_DRAG_HOLD_MS) == 0 ? 0 : 1);
    if (_menu) {
        auto& policy = touch.add<TouchActionButton>("隐私政策", "PrivacyPolicy");
        on_later(policy.pressed, [this] { _menu->gate.show_privacy(); });
    }
    _add_footer();
}

// Rows

Column& SettingsPage::_add_group(const char* picture, const std::string& title) {
    auto& card = add<Panel>(Skins::box("skins/paper", {14, 8}));
    auto& rows = card.add<Column>(3.f);
    auto& head = rows.add<Row>(8.f);
    head.add<PictureView>(Pictures::get(picture));
    head.add<Label>(title, Font{17, true}).down = Fit::center();
    return rows;
}

Row& SettingsPage::_add_row(Column& group, const std::string& title) {
    auto& row = group.add<Row>(10.f);
    row.set_least_size({0, ROW_HEIGHT});
    row.add<Label>(title).fill_row();
    return row;
}

void SettingsPage::_add_switch(Column& group, const std::string& title, const Preference<bool>& which,
                               const std::string& help) {
    auto& toggle = group.add<Switch>(title, std::string("Setting_") + which.key);
    toggle.tooltip = help;
    toggle.set_on(_preferences.get(which));
    on(toggle.toggled, [this, &which](bool is_on) { _set(which, is_on); });
}

// Heard at every step, written when it is let go.
void SettingsPage::_add_slider(Column& group, const std::string& title, const std::string& name,
                               const Preference<Int>& which) {
    auto& row = _add_row(group, title);
    auto& slider = row.add<Slider>(0, 100, 5, name);
    slider.across = Fit::expand(1.6f);
    auto& value = row.add<Label>();
    value.set_least_size({VALUE_WIDTH, 0});
    value.align = Align::end;
    value.down = Fit::center();
    auto show = [&value](Int percent) { value.set_text(format_text("%d%%", percent)); };
    show(_preferences.get(which));
    slider.set_value(static_cast<double>(_preferences.get(which)));
    on(slider.changed, [this, &which, show](double percent) {
        show(to_whole(percent));
        _preferences.set(which, to_whole(percent));
        apply_preferences(_preferences);
    });
    on(slider.let_go, [this] { _write(); });
}

template <class T>
void SettingsPage::_add_choices(Column& group, const std::string& title, const std::string& name,
                                const Preference<T>& which, const std::vector<Choice<T>>& choices,
                                Int chosen) {
    auto& list = _add_row(group, title).add<DropDown>(name);
    list.set_least_size({CHOICE_WIDTH, 0});
    for (const Choice<T>& choice : choices) list.add_choice(std::ssize(list.menu.choices), choice.text);
    list.choose(chosen);
    on(list.chosen,
       [this, &which, choices](Int at) { _set(which, choices[static_cast<std::size_t>(at)].value); });
}

void SettingsPage::_add_footer() {
    Column& footer = _popup.footer();
    _status = &footer.add<Label>("调整后自动保存", Font{14}, "SettingsStatus");
    _status->wrap();
    _status->even_lines = true;
    _status->align = Align::center;
    auto& row = footer.add<Row>(10.f, "SettingsFooter");
    wood_button(row, "恢复默认", "RestoreDefaults", [this] { _reset(); });
    wood_button(row, "完成", "SettingsDone", [this] { _popup.dismissed(); }, true);
    if (!_game) return;
    auto& ways_out = footer.add<Row>(10.f);
    wood_button(ways_out, "返回主菜单", "ReturnMainMenu", [this] { _return_home(); });
    wood_button(ways_out, "保存退出", "SaveAndExit", [this] { _save_and_exit(); });
}

// Changes

template <class T>
void SettingsPage::_set(const Preference<T>& which, const std::type_identity_t<T>& value) {
    _preferences.set(which, value);
    apply_preferences(_preferences);
    _write();
}

void SettingsPage::_write(const std::string& done) {
    _status->set_text(_preferences.save() ? done : "设置保存失败，请检查存储空间。");
}

void SettingsPage::_reset() {
    _preferences.reset();
    apply_preferences(_preferences);
    free_children();
    _popup.footer().free_children();
    _fill();
    _write("已恢复默认设置");
}

// Out of the shop

bool SettingsPage::_may_leave() {
    if (_game->occupied()) _status->set_text("手头的事还没忙完，稍等一下。");
    return !_game->occupied();
}

void SettingsPage::_tell_why(const std::string& refusal) {
    if (!refusal.empty()) _status->set_text("没能保存，先留在店里：" + refusal);
}

void SettingsPage::_return_home() {
    if (!_may_leave()) return;
    if (!_menu) return _status->set_text("当前运行没有主菜单。");
    _tell_why(_menu->return_home());
}

void SettingsPage::_save_and_exit() {
    if (!_may_leave()) return;
    const std::string refusal = OpeningMenu::save_all(_game, _preferences);
    if (refusal.empty()) return Scene::get().close();
    _tell_why(refusal);
}
