// The incubator: which egg goes in, how long it takes, and where the chick goes.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace IncubatorPanel {

void open(ShopFront& front, Int incubator);

}  // namespace IncubatorPanel
