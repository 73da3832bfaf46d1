// The line of a story that fishes: `catch crucian 1500` casts, lands that fish and packs it.
#pragma once

#include <string>

class Stage;

namespace FishingLines {

std::string play(Stage& stage, const std::string& fish);  // why it isn't in the bag, or ""

}  // namespace FishingLines
