#include "screens/expedition/station_page.h"

#include "base/text.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/fishing/fishing_loadout.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/fishing/fishing_station.h"
#include "rules/trips/field_context.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/field_pack.h"
#include "screens/fishing/han_guide.h"
#include "screens/fishing/lake_background.h"
#include "screens/fishing/rod_manager.h"

using View = ExplorationPanel::View;

StationPage::StationPage(ExplorationPanel& owner) : JourneyMapPage(owner) {
    _open_card();
    LakeBackground::prepare(panel.outing.current_place());  // he will see it next
    if (panel.outing.current_place() == FishingStation::PLACE_ID)
        later([this] { HanGuide::offer(panel.game); });
}

// The card goes when he reads something else above the page, and comes back with the map.
bool StationPage::refresh() {
    if (!JourneyMapPage::refresh()) return false;
    if (!panel.card()) _open_card();
    _show_figures();
    return true;
}

void StationPage::ended() {
    if (_card) _card->free();
}

void StationPage::_open_card() {
    const std::string place = panel.outing.current_place();
    _card = &panel.open_card({.title = FishingStation::title(place),
                              .name = "FishingStationModal",
                              .back = [this] { panel.look_at(View::map); },
                              .layer = 19});  // under his bag, also when the page is built anew
    Column& rows = _card->column();
    _figures = &LocationCard::text(rows, "", 16, "StationTimeStamina");
    LocationCard::text(rows, FishingStation::description(place));
    LocationCard::action(rows, "到码头钓鱼", "StationStartFishing", [this] { _go_fishing(); }, true);
    if (place == FishingStation::PLACE_ID)
        LocationCard::action(rows, "请教老韩 · 钓鱼入门", "StationFishingGuide",
                             [this] { HanGuide::open(panel.game); });
    auto& ways = rows.add<Row>(8.f);
    const auto add_way = [&](const char* caption, const char* name, std::function<void()> go) {
        LocationCard::action(ways, caption, name, std::move(go)).fill_row();
    };
    add_way("背包", "StationBackpack", [this] { panel.pack.open(); });
    add_way("地图", "StationWorldMap", [this] { panel.look_at(View::map); });
    add_way("回家", "RouteReturn", [this] { panel.look_at(View::way_home); });
    _notice = &LocationCard::text(rows, "", 15, "StationNotice");
    _notice->set_least_size({0, 22});  // nothing moves when there is something to say
    _show_figures();
}

void StationPage::_show_figures() {
    if (!_card) return;
    const Main& game = panel.game;
    _figures->set_text(
        format_text("%s  ·  体力 %d / 100", game.state.time_text(), game.cycle.survival().stamina));
    _notice->set_text(panel.said());
}

void StationPage::_go_fishing() {
    if (panel.is_playing() || !panel.game.can_act()) return;
    std::string refusal = FishingStation::access_error(panel.game.cycle);
    if (refusal.empty()) refusal = _old_rods_wait();
    const bool can_come = refusal.empty();
    if (can_come) refusal = FishingLoadout::entry_error(panel.game.cycle);
    if (refusal.empty()) return panel.look_at(View::water);
    panel.say(refusal);
    _show_figures();
    if (can_come) _offer_rods();
}

// For room, which he may have made since he was told.
std::string StationPage::_old_rods_wait() {
    const std::string told = panel.game.bring_gear_up_to_date();
    return FishingRods::is_old(panel.game.state) ? told : "";
}

// Who has bought his first rod on the way here carries it, but hasn't chosen it yet.
void StationPage::_offer_rods() {
    const FieldContext here = field_context(panel.outing);
    if (!FishingLoadout::has_rod_along(panel.game.state, here.bag, here.vehicle)) return;
    RodManager::open(panel.game, [&panel = panel] {
        panel.say("");
        panel.refresh();
    });
}
