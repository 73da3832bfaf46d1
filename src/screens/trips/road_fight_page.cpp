#include "screens/trips/road_fight_page.h"

#include "base/text.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/road_fight.h"
#include "screens/combat/outfit.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/kit/field_ui_style.h"
#include "screens/trips/drive_page.h"
#include "screens/trips/freight_cards.h"

using FreightTrade::trip;

static constexpr const char* OUT_OF_TOWN = "freight_road";  // which is no place of the map

const FightPage::Ground RoadFightPage::ROAD{
    .place = [](const ExplorationPanel&) -> std::string { return OUT_OF_TOWN; },
    .title = "货运途中",
    .battle = [](const ExplorationPanel& panel) -> Value { return trip(panel.game.state)["battle"]; },
    .step = [](const std::string& action, const Value& argument) -> OutingStep {
        if (action == "combat_speed") return {action, argument, nullptr};
        return {"freight_battle", Dict{{"action", action}, {"argument", argument}}, nullptr};
    },
    .is_lost =
        [](const ExplorationPanel& panel) {
            return !FreightTrade::active(panel.game.state) && FreightTrade::was_defeated(panel.game.state);
        }};

static std::string why_he_fights(const GameState& state) {
    if (trip(state)["battle_where"] == "gate") return "营地入口被堵，获胜后才能交易。";
    if (!FreightDelivery::driving(FreightDelivery::trip_vehicle(trip(state))))
        return "路上遭遇僵尸，击退后继续送货！";
    return FreightTrade::data(state)["condition"].whole() == 0 ? "货车耐久耗尽，已被迫停车。下车清理围堵！"
                                                               : "货车已迫停。下车清理道路围堵！";
}

RoadFightPage::RoadFightPage(ExplorationPanel& owner) : FightPage(owner, ROAD) {
    set_gap(8);
    const GameState& state = panel.game.state;
    auto& plate = add<Panel>(FieldUiStyle::panel(8));
    plate.move_to(*this, 0);
    auto& rows = plate.add<Column>(6.f);
    ExpeditionTheme::add_text(rows, why_he_fights(state), 16).name = "FreightForcedStop";
    if (FreightDelivery::driving(FreightDelivery::trip_vehicle(trip(state))))
        _condition = &rows.add<TruckCondition>();
    refresh();
}

bool RoadFightPage::refresh() {
    const GameState& state = panel.game.state;
    if (!FreightTrade::is_at(state, "battle")) return false;
    const Int condition = FreightTrade::data(state)["condition"].whole();
    if (_condition) _condition->show(format_text("货车耐久 %d / 100", condition), condition);
    return FightPage::refresh();
}

// Whoever has lost or run away is home already.
bool RoadFightPage::lets_go() {
    if (!FightPage::lets_go()) return false;
    if (FreightTrade::active(panel.game.state)) return true;
    FreightCards::come_home(panel);
    return false;
}

void RoadFightPage::ended() {
    panel.say(Outfit::broken(panel.game.state));
    FreightCards::open_after(panel);
}
