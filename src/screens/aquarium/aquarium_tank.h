// The tank at home with the player's fish in it, each on its own round. Several views may look into it.
#pragma once

#include <memory>
#include <vector>

#include "screens/aquarium/aquarium_route.h"
#include "screens/aquarium/aquarium_swim.h"

class AquariumTank {
public:
    AquariumTank();
    std::shared_ptr<World> world() const { return _world; }

    // All anew, the oldest first. Whoever was there already goes on where he was; whose model is still on its
    // way comes as soon as it can.
    void settle(const std::vector<Value>& residents);
    void advance(double seconds);

private:
    struct Swimmer {
        SpeciesBinding fish;
        AquariumRoute route;
        double began, haste;  // where on its round it was at first, and how fast it goes
    };
    struct Newcomer {
        Value fish;
        int place;
    };
    void _let_in();
    void _add(const Value& resident, int place);

    std::shared_ptr<World> _world = std::make_shared<World>();
    std::vector<Newcomer> _coming;
    std::vector<Figure*> _fish;
    std::vector<Swimmer> _swimmers;
    std::vector<AquariumSwim> _drifters;  // those of whom nobody knows how their species swims
};
