#include "screens/map/journey_map_page.h"

#include "base/text.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/survival.h"
#include "rules/hunting/hunting.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/map/destinations.h"

using View = ExplorationPanel::View;

JourneyMapPage::JourneyMapPage(ExplorationPanel& owner)
    : MapPage(owner, "大地图", "CurrentJourneyMap"), _shown(_signature()), _hint(add_hint()) {
    auto& back =
        LocationCard::action(heading(), "×", "CurrentJourneyMapBack", [this] { panel.look_at(View::place); });
    back.tooltip = "返回地点";
    add_way_home(add_actions(false), "CurrentJourneyMapHome", [this] { panel.look_at(View::way_home); });
    on(map().chosen, [this](const std::string& place) { _choose(place); });
    map().select("shop");
    map().set_route(
        {ExplorationMap::site_for(panel.outing.current_place()), ExplorationMap::site_for("shop")});
    refresh();
}

// As long as this is the same, so is the map.
Value JourneyMapPage::_signature() const {
    const Dict& outing = panel.outing.record;
    return List{panel.game.state.day,
                outing["bag"],
                panel.outing.current_place(),
                outing["known"],
                outing["deleted"],
                outing["transport"]["vehicle"],
                pins_now()};
}

void JourneyMapPage::go_home() { panel.look_at(View::way_home); }

bool JourneyMapPage::go_back() {
    panel.look_at(View::place);
    return true;
}

bool JourneyMapPage::refresh() {
    if (_signature() != _shown) return false;
    show_figures();
    _hint.set_text(_where_he_is());
    return true;
}

std::string JourneyMapPage::_where_he_is() const {
    const std::string& place = panel.outing.current_place();
    if (panel.game.cycle.survival().stamina <= 0)
        return "体力已耗尽，仍可查看地点。请食用随身口粮或回家休息后继续出行。";
    const std::string &name = ExplorationLocations::place(place).name,
                      &service = ExplorationLocations::place(place).service;
    if (service == "fishing") return format_text("当前位置：%s\n返回地点可钓鱼。", name);
    if (const std::string prey = Hunting::left_behind(panel.game.cycle); !prey.empty())
        return format_text("当前位置：%s\n%s", name, prey);
    if (!service.empty()) return format_text("当前位置：%s\n可前往其他地点或采购，也可以回家。", name);
    return format_text("当前位置：%s · 已探索%d%%\n可继续探索、前往其他地点或采购，也可以回家。",
                       name.empty() ? "探索地点" : name, panel.outing.progress_of(place));
}

void JourneyMapPage::_choose(const std::string& place) {
    if (place == "shop") return panel.look_at(View::way_home);
    if (place == panel.outing.current_place()) return panel.look_at(View::place);
    panel.destinations.select(place);
}
