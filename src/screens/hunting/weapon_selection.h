// With what he hunts today: asked at the edge of the wood, before the first step.
#pragma once

#include <vector>

#include "screens/kit/field_modal.h"

class ExplorationPanel;

class WeaponSelection : public FieldModal {
public:
    explicit WeaponSelection(ExplorationPanel& panel);

private:
    void _add_choices();
    void _choose(Int uid);
    void _begin();

    ExplorationPanel& _panel;
    Int _chosen = 0;
    std::vector<std::pair<Int, Button*>> _choices;  // by the uid of the weapon
    Button* _accept;
};
