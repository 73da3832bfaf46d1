// What a card that floats over the game would hide from the player, so that it finds the place where that is
// least: buttons and things count more than what is written, and the title of a window with its × most of
// all. He is at an open window; the room behind it hardly matters.
#pragma once

#include <vector>

#include "engine/geometry.h"

class Control;
class Node;
class ShopFront;

class CoveredPlaces {
public:
    CoveredPlaces(ShopFront& front, Control& card);  // which is out of the way until it is placed

    void add(Rect place, float weight);
    float cost(Rect place) const;

private:
    void _collect(const Node& node, float share);

    struct Covered {
        Rect place;
        float weight;
    };
    std::vector<Covered> _covered;
};
