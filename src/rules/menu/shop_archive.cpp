#include "rules/menu/shop_archive.h"

#include <algorithm>
#include <tuple>

#include "base/files.h"
#include "rules/day/save_store.h"
#include "rules/menu/game_preferences.h"

namespace ShopArchive {

std::vector<ShopArchiveEntry> entries(const GamePreferences& preferences) {
    SavedShops shops;
    std::vector<ShopArchiveEntry> entries;
    for (const std::string& prefix : SavedShops::saves().value_or(std::vector<std::string>())) {
        const SaveStore store(prefix);
        entries.push_back(
            {.prefix = prefix,
             .data = shops.valid_save(prefix).world(),
             .modified = std::max(Files::changed(store.slot_path(0)), Files::changed(store.slot_path(1))),
             .active = prefix == SavedShops::last_played(preferences),
             .number = std::ssize(entries) + 1});
    }
    // Those that can be read, of them the last one played, and then the others by the time of their last
    // save.
    std::ranges::sort(entries, {}, [](const ShopArchiveEntry& shop) {
        return std::tuple(shop.data.is_nothing(), !shop.active, -shop.modified, shop.prefix);
    });
    return entries;
}

SettlementQuote settle(SavedShops& shops, ShopSettlement& settlement, GamePreferences& preferences,
                       const std::string& prefix, const SettlementQuote& shown) {
    const SettlementQuote quote = settlement.settle(prefix, shops.valid_save(prefix), shown);
    if (!quote.error.empty() || prefix != SavedShops::last_played(preferences)) return quote;
    preferences.forget(GamePreferences::ACTIVE);
    const SavedShops::Candidate next = shops.to_continue(preferences);
    if (next.save.is_nothing())
        preferences.save();
    else
        SavedShops::remember(preferences, next.prefix);
    return quote;
}

}  // namespace ShopArchive
