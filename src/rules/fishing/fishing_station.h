// The places where one fishes, as the map tells of them.
#pragma once

#include <string>

namespace FishingStation {

std::string description(const std::string& place);

}  // namespace FishingStation
