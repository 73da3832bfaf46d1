// Below what is read one piece at a time on a page of the telephone: a button to the piece before, where the
// player is, and a button to the next.
#pragma once

#include <functional>
#include <string>

#include "base/numbers.h"

class ShopFront;

struct PhoneTurningButtons {
    std::string before, after;  // what the two are called
    Int place, count;           // from 0
    std::function<void(Int place)> show;
    std::string what = "";  // is counted

    void add_to(ShopFront& front) const;
};
