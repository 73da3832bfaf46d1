// What the player takes along, and the last questions before he goes.
#pragma once

#include <string>

#include "engine/node.h"

class ExplorationPanel;

class DepartureSetup : public Node {
public:
    explicit DepartureSetup(ExplorationPanel& panel) : Node("DepartureSetup"), _panel(panel) {}

    // "出发" on the card of a place.
    void attempt(const std::string& place, bool insured);

private:
    ExplorationPanel& _panel;
};
