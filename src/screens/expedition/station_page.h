// At the water: the map, and on it the card of the place, from which he goes to the pier.
#pragma once

#include "screens/map/journey_map_page.h"

class LocationCard;

class StationPage : public JourneyMapPage {
public:
    explicit StationPage(ExplorationPanel& panel);
    bool refresh() override;
    void ended() override;

private:
    void _open_card();
    void _show_figures();
    void _go_fishing();
    std::string _old_rods_wait();
    void _offer_rods();

    Label *_figures = nullptr, *_notice = nullptr;
    Weak<LocationCard> _card;
};
