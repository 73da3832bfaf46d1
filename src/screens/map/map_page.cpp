/*
 * Builds the frame that map pages share, in the order heading, map, bar, which is also their order
 * down the page. A derived page then adds its hint and its lower row through the protected
 * methods. The figures in the heading are not bound to the game: they change only when
 * show_figures is called.
 */
#include "screens/map/map_page.h"

#include "base/text.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/rations.h"
#include "screens/kit/touch_action_button.h"
#include "screens/map/map_cards.h"

static Button& add_action(Control& parent, const std::string& caption, const std::string& name,
                          std::function<void()> pressed, bool primary = false) {
    auto& button = LocationCard::action(parent, caption, name, std::move(pressed), primary);
    button.style->font = Font{16};
    return button;
}

MapPage::MapPage(ExplorationPanel& owner, const std::string& title, const std::string& map_name)
    : OutingPage(owner, 9) {
    _add_heading(title);
    _map = &add<ExplorationMap>(map_name);
    _map->setup(panel.game.cycle);
    _add_bar();
}

// Keeps pointers to the three figure labels, so that show_figures can rewrite them in place. It
// needs all three, and is therefore called only after the last is made.
void MapPage::_add_heading(const std::string& title) {
    _heading = &add<Row>(8.f, "PreparationMapHeading");
    auto& name = LocationCard::text(*_heading, title, 20);
    name.wrap(1);
    name.fill_row();
    auto add_figure = [this](const char* figure) {
        auto& label = _heading->add<Label>("", Font{16}, figure);
        label.style->color = ExpeditionTheme::INK;
        label.down = Fit::center();
        return &label;
    };
    _clock = add_figure("MapClock");
    _health = add_figure("MapHealth");
    _stamina = add_figure("MapStamina");
    show_figures();
    panel.add_status_button(*_heading);
    _toggle = &add_action(*_heading, "收起", "MapControlsToggle", [this] { _toggle_bar(); });
    _toggle->tooltip = "收起地图上的操作按钮，再点「显示」即可恢复";
}

Label& MapPage::add_hint(const std::string& text) {
    auto& hint = LocationCard::text(*this, text, 15, "MapHomeHint");
    // The hint is added last, after the bar, and then moved to the place right after the heading,
    // which puts it above the map.
    hint.move_to(*this, _heading->index() + 1);
    return hint;
}

// Asks for the pins afresh at each call and keeps nothing, so a page can compare two answers to
// learn whether pins came or went.
List MapPage::pins_now() const {
    List ids;
    for (const Sites::Pin& pin : Sites::pins(panel.outing)) ids.push(pin.id);
    return ids;
}

void MapPage::show_figures() {
    _clock->set_text(panel.game.state.time_text());
    _health->set_text(format_text("♥ %d", panel.outing.player_health()));
    _stamina->set_text(format_text("⚡ %d", panel.game.cycle.survival().stamina));
}

// The bar

static Button& add_to_row(Row& row, const std::string& caption, const std::string& name,
                          std::function<void()> pressed, bool primary = false) {
    auto& button = add_action(row, caption, name, std::move(pressed), primary);
    // Each button of a row may grow, so they share its width.
    button.across = Fit::expand();
    return button;
}

void MapPage::_add_bar() {
    _bar = &add<Column>(8.f, "MapActions");
    auto& row = _bar->add<Row>(8.f);
    add_to_row(row, "定位", "MapLocate", [this] { MapCards::open_locator(panel, *_map); });
    // The number is written into the caption once, when the bar is built; show_figures doesn't
    // touch it.
    add_to_row(row, format_text("隐藏地点 %d", std::ssize(panel.outing.hidden_places())), "HiddenPlaces",
               [this] { MapCards::open_hidden_places(panel); });
    add_to_row(row, "口粮", "MapFood", [this] { Rations::open(panel); });
}

// Adds a new row at each call, so a page should call it once. The row is handed back for the
// page's own buttons, and add_way_home closes it.
Row& MapPage::add_actions(bool is_at_shop) {
    auto& row = _bar->add<Row>(8.f);
    auto& forage = add_to_row(row, "店旁搜集", "NearbyForage", [this] {
        panel.request("forage", "shop", "花 1 小时、10 点体力，在店旁找一点物资？");
    });
    forage.tooltip = "每次1小时 · 10体力";
    // Both conditions must hold: standing at the shop and some stamina left. The second text is
    // given only when the player is elsewhere.
    forage.set_enabled(is_at_shop && panel.game.cycle.survival().stamina > 0,
                       is_at_shop ? "" : "只能在店铺门口搜集。");
    return row;
}

void MapPage::add_way_home(Row& row, const std::string& name, std::function<void()> go_home) {
    add_to_row(row, "回家", name, std::move(go_home), true);
}

void MapPage::_toggle_bar() {
    // Only the bar is hidden. The toggle stands in the heading, so it stays within reach to bring
    // the bar back.
    _bar->set_visible(!_bar->visible());
    _toggle->set_caption(_bar->visible() ? "收起" : "显示");
}
