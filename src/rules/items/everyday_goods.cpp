#include "rules/items/everyday_goods.h"

#include <algorithm>
#include <map>
#include <set>

#include "base/content.h"

namespace EverydayGoods {

namespace {

using Kinds = std::vector<std::string>;

const std::map<std::string, Kinds>& pools() {
    static const auto pools = [] {
        std::map<std::string, Kinds> read;
        for (const auto& row : Content::Table("everyday_goods.tsv"))
            read[row.text("pool")].push_back(row.text("kind"));
        return read;
    }();
    return pools;
}

Kinds with(Kinds goods, const Kinds& more) {
    goods.insert(goods.end(), more.begin(), more.end());
    return goods;
}

}  // namespace

const std::vector<std::string>& pool(const std::string& name) { return pools().at(name); }

const std::vector<std::string>& loot_ids() {
    static const Kinds ids = [] {
        std::set<std::string> distinct;
        for (const auto& [name, kinds] : pools()) distinct.insert(kinds.begin(), kinds.end());
        return Kinds(distinct.begin(), distinct.end());
    }();
    return ids;
}

std::vector<std::string> for_place(const std::string& place) {
    auto is = [&](std::initializer_list<std::string_view> places) {
        return std::ranges::find(places, place) != places.end();
    };
    // A kind that stands in a list twice is found twice as often.
    Kinds goods;
    if (is({"pharmacy", "clinic", "hospital"})) {
        goods = pool("medical");
    } else if (is({"hardware", "garage", "scrapyard", "depot"})) {
        goods = {"battery", "flashlight_bulb", "tape", "rope", "nails", "screws", "lighter"};
    } else if (is({"market", "orchard", "greenhouse", "granary"})) {
        goods = {"rice",    "flour",  "noodles", "corn",    "sweet_potato",
                 "cabbage", "radish", "tomato",  "mushroom"};
    } else if (is({"supermarket", "restaurant"})) {
        goods = with(pool("food"), {"chocolate", "chocolate", "canned_meat"});
    } else {
        goods = with(pool("household"), {"chocolate", "cookies", "water_500ml", "bandage"});
    }

    if (is({"homes", "apartments", "supermarket", "restaurant", "gas_station", "garage", "depot", "police",
            "scrapyard", "waterworks"}))
        goods = with(goods, {"cigarette", "cheap_cigarette"});
    return goods;
}

}  // namespace EverydayGoods
