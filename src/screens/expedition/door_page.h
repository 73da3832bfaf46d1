// The door: the map of the town on which the player picks where he goes, and what he can do in front of the
// shop. It is also what he sees where he is with a merchant, and goes on or home from there.
#pragma once

#include "screens/map/map_page.h"

class DoorPage : public MapPage {
public:
    explicit DoorPage(ExplorationPanel& panel);
    bool refresh() override;
    void go_home() override;

protected:
    bool go_back() override;

private:
    Value _signature() const;
    void _add_stay();
    void _advise();

    Value _shown;
};
