// The player's shops as he looks through them, and closing one of them.
#pragma once

#include <string>
#include <vector>

#include "rules/menu/saved_shops.h"
#include "rules/menu/shop_settlement.h"

class GamePreferences;

struct ShopArchiveEntry {
    std::string prefix;
    Value data;           // its newest save as it was stored; nothing when none can be read
    Int modified = 0;     // when it was saved last, in unix time
    bool active = false;  // the one that was played last
    Int number = 0;       // from 1, in the order in which the shops were opened
};

namespace ShopArchive {

std::vector<ShopArchiveEntry> entries(const GamePreferences& preferences);  // in the order of their cards

// Settles a shop as it lies on the disk now. If it was the one played last, the next that can be read takes
// its place.
SettlementQuote settle(SavedShops& shops, ShopSettlement& settlement, GamePreferences& preferences,
                       const std::string& prefix, const SettlementQuote& shown);

}  // namespace ShopArchive
