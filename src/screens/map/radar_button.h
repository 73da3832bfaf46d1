// Searches the neighbourhood for a place that isn't on the map yet.
#pragma once

#include "engine/button.h"

class RadarButton : public Button {
public:
    explicit RadarButton(std::string name = "MapRadar");

protected:
    void draw(Canvas& canvas) override;
};
