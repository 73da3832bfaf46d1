#include "rules/fishing/fishing_station.h"

#include "rules/expedition/exploration_locations.h"
#include "rules/fishing/flavor_copy.h"

namespace FishingStation {

std::string title(const std::string& place) {
    const bool is_known = ExplorationLocations::fishing_place(place);
    return ExplorationLocations::place(is_known ? place : PLACE_ID).name;
}

std::string description(const std::string& place) {
    if (place == "reed_shallows") return "入海口的芦苇浅水湾。浅层鱼群较多，也偶有大鱼穿过。";
    if (place == "sunken_bay") return "入海口旧沉船附近的深水湾。大鱼更常见，建议携带zu的特制鱼竿。";
    return std::string(FlavorCopy::STATION) + "\n附近的老韩渔具铺可以买鱼竿、鱼饵和配件。";
}

}  // namespace FishingStation
