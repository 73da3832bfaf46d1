// The map while the player is out: where he is, the way home, and where else he could go from here.
#pragma once

#include "screens/map/map_page.h"

class JourneyMapPage : public MapPage {
public:
    explicit JourneyMapPage(ExplorationPanel& panel);
    bool refresh() override;
    void go_home() override;

protected:
    bool go_back() override;

private:
    Value _signature() const;
    std::string _where_he_is() const;
    void _choose(const std::string& place);

    Value _shown;
    Label& _hint;
};
