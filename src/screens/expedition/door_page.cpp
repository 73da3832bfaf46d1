#include "screens/expedition/door_page.h"

#include "base/text.h"
#include "rules/business/world_events.h"
#include "rules/expedition/departure_loadout.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/trips/field_context.h"
#include "rules/trips/merchant_visit.h"
#include "screens/day/main.h"
#include "screens/expedition/departure_setup.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/map/destinations.h"
#include "screens/map/radar_button.h"
#include "screens/trips/merchant_cards.h"

static constexpr Int WEAK = 20;  // stamina that leads nowhere far

DoorPage::DoorPage(ExplorationPanel& owner)
    : MapPage(owner, owner.game.cycle.is_away() ? "大地图" : "门口", "TownMap"), _shown(_signature()) {
    on(map().chosen, [this](const std::string& place) { panel.destinations.select(place); });
    Row& actions = add_actions(!panel.game.cycle.is_away());
    auto& radar = actions.add<RadarButton>();
    radar.set_enabled(panel.game.cycle.survival().stamina > 0 && !panel.game.cycle.is_away());
    on(radar.pressed, [this] { panel.request("radar", {}, "花 2 小时、20 点体力，探测一个未发现地点？"); });
    add_way_home(actions, "CloseExplorationMap", [this] { panel.close(); });
    if (panel.backpack_notice() == ExplorationPanel::NO_BACKPACK)
        LocationCard::action(
            bar(), "去订购背包", "MapOrderBackpack", [this] { panel.order_backpack(); }, true);
    if (panel.game.cycle.is_away()) _add_stay();

    _advise();
    if (const std::string found = std::exchange(panel.discovered_place, ""); !found.empty())
        later([this, found] { map().focus_place(found); });  // once it has its size
}

// He is with somebody, and can go on from there. What he has just got there he can put on or load.
void DoorPage::_add_stay() {
    const std::string here = field_context(panel.outing).site;
    const bool is_shopping = MapMerchants::active(panel.game.state);
    const char* deal = here.starts_with("freight_")                 ? "\n可出售货物或继续前往其他地点。"
                       : is_shopping || here.starts_with("supply_") ? "\n可采购商品或继续前往其他地点。"
                                                                    : "";
    add_hint("当前位置：" + Sites::name(here) + deal);
    auto& row = bar().add<Row>(8.f);
    if (is_shopping)
        LocationCard::action(row, "进店选购", "EnterStore", [this, here] {
            panel.destinations.select(here);
        }).across = Fit::expand();
    if (field_refusal(panel.outing, "prepare_loadout").empty())
        LocationCard::action(row, "准备行装", "MapPrepareLoadout", [this] {
            panel.departure.open();
        }).across = Fit::expand();
}

// As long as this is the same, so are the map and its buttons, and it stays where he has pulled it.
Value DoorPage::_signature() const {
    const Dict& outing = panel.outing.record;
    const GameState& state = panel.game.state;
    return List{state.day,
                outing["known"],
                outing["deleted"],
                WorldEvents::active(state),
                panel.game.cycle.survival().stamina > 0,
                panel.backpack_notice(),
                pins_now(),
                field_context(panel.outing).site};
}

void DoorPage::go_home() {
    panel.game.cycle.is_away() ? MerchantCards::open_way_home(panel) : panel.enter_shop();
}

bool DoorPage::go_back() {
    panel.close();
    return true;
}

bool DoorPage::refresh() {
    if (_signature() != _shown) return false;
    show_figures();
    _advise();
    return true;
}

void DoorPage::_advise() {
    panel.bag_uid = DepartureLoadout::select_bag(panel.game.state, panel.bag_uid);
    const Int stamina = panel.game.cycle.survival().stamina;
    const std::string obstacle = panel.departure_notice();
    const std::string weak =
        stamina < WEAK ? format_text("当前体力%d · 各地点按路程计算体力。请补充口粮或回家休息。", stamina)
                       : "";
    panel.advise(obstacle.empty() ? weak : obstacle);
}
