// The merchants out in the town: where each lives and what he sells at which price. What is left on his shelf
// tells merchant_stock.h, the way there merchant_visit.h, buying merchant_purchase.h.
//
// Shelves, carts and prices count packs: ten rounds, or a single piece of most things.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/value.h"

namespace MapMerchants {

struct Merchant {
    std::string id, name, short_name;
    Point site;         // 0 to 1 across and down the map
    std::string color;  // of his pin, RRGGBB
    std::string tagline;
    Dict goods;  // kind to packs of a full shelf, in its order
};
const std::vector<Merchant>& all();           // in the order of their list
const Merchant* find(const std::string& id);  // null: there is no such merchant

std::string site_id(const std::string& id);  // what his place on the map is called: "merchant_hardware"

// As a way of being out asks for them: by an id, without "merchant_".
std::optional<Point> site(const std::string& id);
std::string name_of(const std::string& id);

Int pack_size(const KeyView& kind);                 // units of a pack, 1 for what is sold singly
Dict properties(const std::string& kind, Int day);  // the state of what is bought that day
Int price(const std::string& kind);                 // of a pack

}  // namespace MapMerchants
