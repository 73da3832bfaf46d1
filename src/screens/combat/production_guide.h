// How one grows crops and breeds animals, in three steps each, and the way to the player's own.
#pragma once

class ShopFront;

namespace ProductionGuide {

enum class Subject { plants, animals };
void open(ShopFront& front, Subject subject = Subject::plants);

}  // namespace ProductionGuide
