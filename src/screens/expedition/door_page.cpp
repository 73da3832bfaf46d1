#include "screens/expedition/door_page.h"

#include "base/text.h"
#include "rules/expedition/departure_loadout.h"
#include "rules/expedition/survival.h"
#include "screens/day/main.h"
#include "screens/expedition/destinations.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/radar_button.h"

static constexpr Int WEAK = 20;  // stamina that leads nowhere far

DoorPage::DoorPage(ExplorationPanel& owner)
    : MapPage(owner, owner.is_trading() ? "大地图" : "门口", "TownMap") {
    panel.bag_uid = DepartureLoadout::select_bag(panel.game.state, panel.bag_uid);
    on(map().chosen, [this](const std::string& place) { panel.destinations.select(place); });
    add_bottom_actions("CloseExplorationMap", [this] { panel.close(); }, !panel.is_trading());

    const Int stamina = panel.game.cycle.survival().stamina;
    auto& radar = map().add<RadarButton>();
    radar.set_enabled(stamina > 0 && !panel.is_trading());
    on(radar.pressed, [this] { panel.request("radar", {}, "花 2 小时、20 点体力，探测一个未发现地点？"); });
    lay_on_map(radar, {1, 1, 1, 1}, {-76, -80, -12, -12});

    add_rations(88);
    if (panel.backpack_notice() == ExplorationPanel::NO_BACKPACK) {
        auto& order = LocationCard::action(
            map(), "去订购背包", "MapOrderBackpack", [this] { panel.order_backpack(); }, true);
        lay_on_map(order, {0, 1, 0, 1}, {12, -184, 148, -130});
    }

    const std::string obstacle = panel.departure_notice();
    const std::string weak =
        stamina < WEAK ? format_text("当前体力%d · 各地点按路程计算体力。请补充口粮或回家休息。", stamina)
                       : "";
    panel.advise(obstacle.empty() ? weak : obstacle);
    if (const std::string found = std::exchange(panel.discovered_place, ""); !found.empty())
        later([this, found] { map().focus_place(found); });  // once it has its size
}
