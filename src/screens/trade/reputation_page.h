// What the town thinks of the shop: its reputation, each of its regulars, and the four factions.
#pragma once

#include "engine/containers.h"

class ShopFront;

namespace ReputationPage {

void fill(ShopFront& front, Column& page);

}  // namespace ReputationPage
