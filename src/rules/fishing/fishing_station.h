// The three places where one fishes, as the town tells of them.
#pragma once

#include <string>

namespace FishingStation {

inline constexpr const char* PLACE_ID = "fishing_station";  // old Han's; the others lie at the estuary

std::string title(const std::string& place);
std::string description(const std::string& place);

}  // namespace FishingStation
