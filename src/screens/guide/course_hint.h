// What the new player is told at each step of his course, and what glows for it.
#pragma once

#include <string>
#include <vector>

#include "engine/geometry.h"

class ShopFront;

struct CourseHint {
    std::string text;
    std::vector<Rect> places;  // in window units: what he needs, and last where he carries it
    bool is_carried = false;
    bool is_possible = true;  // all that he needs can be seen and touched

    // As the screen is now. Who hesitates at what he has done before is told again.
    static CourseHint now(ShopFront& front, bool hesitates);
};
