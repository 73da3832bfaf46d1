// "送鱼" in the fisherman's tackle shop: the fish in the bag, what each is worth to him, and how close he is
// to the player.
#pragma once

#include <string>

class ExplorationPanel;

namespace FishGifts {

void open(ExplorationPanel& panel, const std::string& told = "");

}  // namespace FishGifts
