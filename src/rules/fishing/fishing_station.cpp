#include "rules/fishing/fishing_station.h"

std::string FishingStation::description(const std::string& place) {
    if (place == "reed_shallows") return "入海口的芦苇浅水湾。浅层鱼群较多，也偶有大鱼穿过。";
    if (place == "sunken_bay") return "入海口旧沉船附近的深水湾。大鱼更常见，建议携带zu的特制鱼竿。";
    return "湖岸边那艘游船沉了一半。水里的鲫鱼、鲤鱼、草鱼照常觅食，鲶鱼伏在泥底，鳜鱼守着石缝。除了没人来，"
           "什么都没变。\n附近的老韩渔具铺可以买鱼竿、鱼饵和配件。";
}
