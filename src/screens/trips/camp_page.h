// The map of the town while he stands at a camp or a wholesaler. Their pin leads back to what he deals in
// there.
#pragma once

#include "screens/expedition/door_page.h"

class CampPage : public DoorPage {
public:
    explicit CampPage(ExplorationPanel& panel);
    void go_home() override;

protected:
    bool go_back() override;
};
