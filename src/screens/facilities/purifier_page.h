// A purifier: what it will do tonight, and how many litres it is asked for.
#pragma once

#include "base/numbers.h"

class ShopFront;

namespace PurifierPage {

void open(ShopFront& front, Int purifier);

}  // namespace PurifierPage
