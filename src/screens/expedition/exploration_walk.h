// A few steps on: the room sways and comes nearer, then the player is somewhere else.
#pragma once

#include "screens/expedition/exploration_route_view.h"
#include "screens/expedition/interlude.h"

class ExplorationWalk : public Interlude {
public:
    explicit ExplorationWalk(ExplorationRouteView& page);

protected:
    void play(double seconds, double share) override;
    void ended() override;

private:
    Weak<ExplorationRouteView> _page;
};
