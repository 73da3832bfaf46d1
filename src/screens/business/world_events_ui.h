// The pages on which the player reads what the town is up to.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace WorldEventsUi {

void events(ShopFront& front, Int place = 0);    // those he has heard of, the next one first
void messages(ShopFront& front, Int place = 0);  // what was left on the telephone, the newest first
void intel(ShopFront& front);                    // what the customer at the counter has to tell, for money

}  // namespace WorldEventsUi
