// Turns the pages of something that is read one piece at a time: a row in the footer, with the place between
// the two buttons.
#pragma once

#include <functional>
#include <string>

#include "base/value.h"

class ShopFront;

struct PageButtons {
    std::string before, after;  // what the two are called
    Int place, count;
    std::string caption;  // between them
    std::function<void(Int place)> show;

    void add_to(ShopFront& front) const;
};
