// The player on his way across the map, before the trip is made. His time and strength run down on its own
// lines only: the world pays when the trip is carried out.
#pragma once

#include "engine/label.h"
#include "engine/progress_bar.h"
#include "rules/expedition/exploration_geography.h"
#include "screens/expedition/interlude.h"
#include "screens/map/exploration_map.h"

class MapJourney : public Interlude {
public:
    struct Trip {
        std::string from = "shop", to = "shop";  // sites of the map
        std::string vehicle = "walk";
        Int minutes = 0, stamina = 0;
    };
    MapJourney(const DayCycle& cycle, const Trip& trip);

protected:
    void play(double seconds, double share) override;

private:
    const DayCycle& _cycle;
    Trip _trip;
    MapRoutes::Route _route;
    ExplorationMap* _map;
    Label* _resources;
    ProgressBar* _progress;
};
