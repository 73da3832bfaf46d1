#include <algorithm>

#include "rules/expedition/exploration.h"
#include "rules/fishing/fishing_station.h"
#include "rules/hunting/hunting.h"
#include "rules/trips/freight_trade.h"
#include "screens/day/main.h"
#include "screens/expedition/door_page.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/fight_page.h"
#include "screens/expedition/homecoming_page.h"
#include "screens/expedition/place_page.h"
#include "screens/expedition/preparation_view.h"
#include "screens/expedition/station_page.h"
#include "screens/fishing/fishing_profession.h"
#include "screens/hunting/wood_page.h"
#include "screens/map/journey_map_page.h"
#include "screens/trips/camp_page.h"
#include "screens/trips/drive_page.h"
#include "screens/trips/road_fight_page.h"

namespace {

using Owner = const ExplorationPanel&;
using View = ExplorationPanel::View;

template <class Page>
std::unique_ptr<OutingPage> make(ExplorationPanel& panel) {
    return std::make_unique<Page>(panel);
}

bool is_at(Owner panel, const char* status) { return FreightTrade::is_at(panel.game.state, status); }
// He is elsewhere than with an outing, which may wait for him meanwhile.
bool is_elsewhere(Owner panel) {
    return panel.game.cycle.is_away() && (!panel.outing.active() || panel.outing.is_waiting());
}
bool is_getting_ready(Owner panel) {
    return !panel.outing.is_on_route() && panel.outing.record["battle"]["preparation"].flag();
}

const OutingPageRow PAGES[] = {
    {[](Owner panel) { return is_at(panel, "driving"); }, make<DrivePage>},
    {[](Owner panel) { return is_at(panel, "battle"); }, make<RoadFightPage>},
    {[](Owner panel) { return is_at(panel, "trade"); }, make<CampPage>},
    {[](Owner panel) { return panel.is_at_door(); }, make<DoorPage>},
    {is_elsewhere, make<DoorPage>},  // whoever has no page of his own sees the map of the town
    {[](Owner panel) { return !panel.outing.active(); }, make<HomecomingPage>},
    {is_getting_ready, make<PreparationView>},
    {[](Owner panel) { return !panel.outing.is_on_route(); }, make<FightPage>},
    {[](Owner panel) { return panel.current_view() == View::way_home; }, make<HomecomingPage>},
    {[](Owner panel) { return panel.current_view() == View::water; }, make<FishingProfession>},
    {[](Owner panel) { return panel.current_view() == View::map; }, make<JourneyMapPage>},
    {[](Owner panel) { return FishingStation::at_station(panel.game.cycle); }, make<StationPage>},
    {[](Owner panel) { return Hunting::at_woods(panel.game.cycle); }, make<WoodPage>},
    {[](Owner) { return true; }, make<PlacePage>},
};

}  // namespace

const OutingPageRow& due_page(Owner panel) {
    return *std::ranges::find_if(PAGES, [&](const OutingPageRow& row) { return row.is_due(panel); });
}

// Their manners

bool OutingPage::back() { return panel.is_playing() || go_back(); }

bool OutingPage::may_close() {
    if (on_screen()) pause();
    return true;
}

void OutingPage::notice(Notice notice) {
    if (notice == Notice::to_background && on_screen()) pause();
    Column::notice(notice);
}
