#include "screens/expedition/map_page.h"

#include "base/text.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/map_cards.h"
#include "screens/expedition/rations.h"
#include "screens/kit/touch_action_button.h"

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
    auto& locate = add_action(*_map, "定位", "MapLocate", [this] { MapCards::open_locator(panel, *_map); });
    lay_on_map(locate, {0, 0, 0, 0}, {8, 8, 104, 56});
    auto& hidden = add_action(*_map, format_text("隐藏地点 %d", std::ssize(panel.outing.hidden_places())),
                              "HiddenPlaces", [this] { MapCards::open_hidden_places(panel); });
    lay_on_map(hidden, {1, 0, 1, 0}, {-144, 8, -8, 56});
}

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
    _toggle = &add_action(*_heading, "收起", "MapControlsToggle", [this] { _toggle_buttons(); });
    _toggle->tooltip = "收起地图上的操作按钮，再点显示即可恢复";
}

void MapPage::show_figures() {
    _clock->set_text(panel.game.state.time_text());
    _health->set_text(format_text("♥ %d", panel.outing.player_health()));
    _stamina->set_text(format_text("⚡ %d", panel.game.cycle.survival().stamina));
}

Control& MapPage::lay_on_map(Control& button, Edges shares, Edges units) {
    button.stretch(shares, units);
    _on_map.push_back(&button);
    return button;
}

void MapPage::_toggle_buttons() {
    const bool shows = !_on_map.front()->visible();
    for (Control* button : _on_map) button->set_visible(shows);
    _toggle->set_caption(shows ? "收起" : "显示");
}

void MapPage::add_rations(float above_edge) {
    constexpr float HEIGHT = 48;
    auto& rations = add_action(*_map, "口粮", "MapFood", [this] { Rations::open(panel); });
    lay_on_map(rations, {1, 1, 1, 1}, {-76, -above_edge - HEIGHT, -12, -above_edge});
}

void MapPage::add_bottom_actions(const std::string& home_name, std::function<void()> go_home,
                                 bool is_at_shop) {
    auto& actions = _map->add<Column>(8.f, "MapBottomActions");
    auto& forage = add_action(actions, "店旁搜集", "NearbyForage", [this] {
        panel.request("forage", "shop", "花 1 小时、10 点体力，在店旁找一点物资？");
    });
    forage.tooltip = "每次1小时 · 10体力";
    forage.set_enabled(is_at_shop && panel.game.cycle.survival().stamina > 0,
                       is_at_shop ? "" : "只能在店铺门口搜集。");
    add_action(actions, "回家", home_name, std::move(go_home), true);
    lay_on_map(actions, {0, 1, 0, 1}, {12, -122, 148, -12});
}
