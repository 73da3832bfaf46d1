/*
 * Keeps count of the packs that each merchant has left and fills all shelves again every three
 * days. What is saved may be out of date; record works out the shelves as they are today without
 * storing them, and the other readers go through it. Only a purchase and the morning write the
 * result back. Shelves saved by earlier versions are carried over to today's goods on the way, and
 * validation measures them by what a full shelf held in their own version.
 */
#include "rules/trips/merchant_stock.h"

#include <algorithm>

#include "rules/items/game_state.h"
#include "rules/trips/merchant_friendship.h"
#include "rules/trips/merchants.h"

namespace MapMerchants {

static constexpr Int VERSION = 8, EVERY_DAYS = 3;

// The first day of the three that a day belongs to, by whole division: days 1 to 3 give 1, and day
// 6 gives 1 + 5 / 3 * 3 = 4. Days count from 1.
Int cycle_day(Int day) { return 1 + (day - 1) / EVERY_DAYS * EVERY_DAYS; }
Int next_refresh(const GameState& state) { return cycle_day(state.day) + EVERY_DAYS; }

// Shelves of earlier versions.

namespace {

constexpr Int RARE_GUNS_SINCE = 2, MORE_ROUNDS_SINCE = 3, FISHER_SINCE = 4, MORE_BAIT_SINCE = 8;

const Dict FIRST_ARMS{{"ammo", 14},  {"shell", 8},   {"rifle_ammo", 4},
                      {"pistol", 2}, {"shotgun", 1}, {"knife", 1}};
const Dict FEWER_ROUNDS{{"ammo", 12}, {"shell", 6}, {"rifle_ammo", 4}};
const Dict LESS_BAIT{{"fishing_bait", 60},
                     {"fishing_bait_redworm", 24},
                     {"fishing_bait_aroma", 12},
                     {"fishing_bait_secret", 6}};

// How many packs of a kind a full shelf held then, or 0.
Int full_count(const Merchant& merchant, const KeyView& kind, Int version) {
    // Kinds that the first arms dealer didn't have come to 0 here, while the smaller tables below
    // fall back on today's count for whatever they don't name.
    if (merchant.id == "arms" && version < RARE_GUNS_SINCE) return FIRST_ARMS[kind].whole();
    const Int today = merchant.goods[kind].whole();
    if (merchant.id == "arms" && version < MORE_ROUNDS_SINCE) return FEWER_ROUNDS.get(kind, today);
    if (merchant.id == "fisher" && version < MORE_BAIT_SINCE) return LESS_BAIT.get(kind, today);
    return today;
}

// What the first arms dealer had left is shared out among his goods and the rare guns that he sells now.
Dict with_rare_guns(const Merchant& merchant, const Value& shelf) {
    Int left = 0;
    for (const auto& [kind, packs] : shelf.dict()) left += packs.whole();
    Dict shared;
    for (const auto& [kind, full] : merchant.goods.dict()) {
        const Int most = full_count(merchant, kind, RARE_GUNS_SINCE);
        // A kind from the first shelf keeps its own packs up to the limit, and what is over stays
        // in left for the guns that come after it. With 14 packs of ammo and a limit of 12, 2 are
        // passed on.
        const Int packs = std::min(FIRST_ARMS.has(kind) ? shelf[kind].whole() : left, most);
        shared.set(kind, packs);
        left -= packs;
    }
    return shared;
}

// What has come onto a shelf since lies there in full.
Dict brought_up_to_date(const Merchant& merchant, const Value& old, Int version) {
    const bool is_first = merchant.id == "arms" && version < RARE_GUNS_SINCE;
    const Value shelf = is_first ? with_rare_guns(merchant, old) : old;
    // with_rare_guns has already brought a first shelf to the limits of version 2, so what was
    // added is counted from there and not from version 1.
    const Int since = std::max(version, RARE_GUNS_SINCE);
    Dict today;
    for (const auto& [kind, full] : merchant.goods.dict()) {
        const Int added = full.whole() - full_count(merchant, kind, since);
        // Sold packs stay sold: if a full shelf went from 60 to 80 and 15 were left, there are now
        // 35, still 45 short of full.
        today.set(kind, shelf.has(kind) ? shelf[kind].whole() + added : full.whole());
    }
    return today;
}

}  // namespace

Dict record(const GameState& state) {
    const Value& saved = state.inventories["shop"]["map_merchants"];
    const Int today = cycle_day(state.day), version = saved.get("version", VERSION);
    // Shelves from an earlier span of three days are dropped, whatever was left on them, and full
    // ones take their place.
    const bool is_of_now = saved["cycle_day"] == today;
    Dict stocks;
    for (const Merchant& merchant : all()) {
        const Value& shelf = saved["stocks"][merchant.id];
        stocks.set(merchant.id, is_of_now && shelf.is_dict() ? brought_up_to_date(merchant, shelf, version)
                                                             : merchant.goods);
    }
    // Nothing saved counts as no change, a refill as one, and an update within the same span as
    // one per version: from version 6 to 8 adds 2. Once the result is stored, working it out again
    // on the same day adds nothing.
    const Int changes = saved.empty() ? 0 : is_of_now ? VERSION - version : 1;
    return {{"version", VERSION},
            {"cycle_day", today},
            {"revision", sum(saved["revision"].whole(), changes)},
            {"stocks", stocks}};
}

Dict stock(const GameState& state, const std::string& merchant) { return record(state)["stocks"][merchant]; }

static Int packs_in(const Value& shelf) {
    Int packs = 0;
    for (const auto& [kind, count] : shelf.dict()) packs += count.whole();
    return packs;
}
Int remaining(const GameState& state, const std::string& merchant) {
    return packs_in(stock(state, merchant));
}
Int capacity(const std::string& merchant) {
    const Merchant* row = find(merchant);
    return row ? packs_in(row->goods) : 0;
}

// Starts from record, so a refill or update that is due is stored along with the sale. It doesn't
// check the amounts; bill must have found the cart to be within the shelf.
void take_from_shelf(GameState& state, const std::string& merchant, const Value& cart) {
    Dict now = record(state);
    for (const auto& [kind, packs] : cart.dict()) now.edit("stocks")[merchant][kind] -= packs.whole();
    now.edit("revision") += 1;
    state.inventories.edit("shop")["map_merchants"] = now;
}

void morning(GameState& state) {
    // A new day ends the chance to undo the last purchase. The shelves and the friendship are
    // brought up to date only where something is saved already.
    const Edit shop = state.inventories.edit("shop");
    shop.erase("merchant_reset");
    if (shop.has("map_merchants")) shop["map_merchants"] = record(state);
    if (shop.has("arms_friendship")) shop["arms_friendship"] = friendship(state);
}

// Saved shelves may lack what is sold only since, so that new goods lock nobody out of his shop.

static std::string shelf_error(const Merchant& merchant, const Value& shelf, Int version) {
    if (!shelf.is_dict()) return "地图采购点货架无效。";
    for (const auto& [kind, packs] : shelf.dict()) {
        // Measured by the version of the save: 14 packs of ammo are a full shelf in version 1 but
        // too many in version 2, where 12 is the most. A kind not sold then comes to 0 and is
        // refused.
        const Int full = kind.is_text() ? full_count(merchant, kind, version) : 0;
        if (full == 0) return "地图采购点货架无效。";
        if (!packs.is_whole(0, full)) return "地图采购点库存无效。";
    }
    return "";
}

std::string validation_error(const Value& saved, Int day) {
    const Value &filled = saved["cycle_day"], &stocks = saved["stocks"];
    // The day must be one on which shelves are filled, and not in the future: 4 can stand, 5
    // can't, as it belongs to the span that began on 4.
    const bool is_record = saved["version"].is_whole(1, VERSION) && filled.is_whole(1, day) &&
                           filled == cycle_day(filled.whole()) && saved["revision"].is_whole(0, INT64_MAX) &&
                           stocks.is_dict();
    if (!is_record) return "地图采购点资料无效。";
    const Int version = saved["version"].whole();
    for (const auto& [id, shelf] : stocks.dict()) {
        const Merchant* merchant = id.is_text() ? find(std::string(id.text())) : nullptr;
        // Before version 4 there was no fisher, so a shelf of his in such a save is refused.
        if (!merchant || (merchant->id == "fisher" && version < FISHER_SINCE)) return "地图采购点资料无效。";
        if (std::string error = shelf_error(*merchant, shelf, version); !error.empty()) return error;
    }
    return "";
}

}  // namespace MapMerchants
