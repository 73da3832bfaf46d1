/*
 * Holds the player's fishing record, which lives in the "shop" entry of the inventories under KEY.
 * Readers take it through `record`, which creates nothing. Writers go through `edit`, which begins
 * an empty record and mends its catch counter before handing it out, so they can count on both.
 * `validation_error` judges a record that is passed in, together with the catches inside it, and
 * changes nothing.
 */
#include "rules/fishing/fishing_profile.h"

#include <algorithm>

#include "rules/fishing/fishing_capacity.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/items/game_state.h"

namespace FishingProfile {

Dict initial(bool has_knife) {
    return {{"version", 1},
            {"rod_inventory_version", 2},
            {"bait_inventory_version", 1},
            {"equipped_rod_uid", 0},
            {"next_id", 1},
            {"fish", List()},
            {"pending", Dict()},
            {"rods", Dict()},
            {"equipped", "riverwatch"},
            {"attachments", Dict()},
            {"supplies", Dict{{"bait", 0}, {"cork", 0}, {"sinker", 0}, {"knife", has_knife ? 1 : 0}}},
            {"xp", 0},
            {"meat_g", 0},
            {"remainder_g", 0}};
}

const Value& record(const GameState& state) { return state.inventories["shop"][KEY]; }

// Of the next catch, where the record has lost count: no fish that there is may have it, too.
static Int free_number(const GameState& state) {
    // Catch numbers 3 and 7 among the items give 8; where no item has a number above 0, the answer
    // is 1.
    Int highest = 0;
    for (const auto& [uid, item] : state.items().dict())
        highest = std::max(highest, item["state"]["catch_id"].whole());
    return highest + 1;
}

Edit edit(GameState& state) {
    if (record(state).empty()) {
        // A knife among the items is entered in the new record's supplies as 1, otherwise as 0.
        const bool has_knife = state.first_of("boning_knife") > 0;
        state.inventories.edit("shop")[KEY] = initial(has_knife);
    }
    Edit profile = state.inventories.edit("shop")[KEY];
    // Only a counter below 1 is replaced; a good one goes on from where it stood, so numbers
    // aren't handed out anew.
    if (profile["next_id"].whole() < 1) profile["next_id"] = free_number(state);
    return profile;
}

// Older ones lack this or that.
std::string validation_error(const Value& profile, Int day) {
    // A key that is absent passes, and one that is present must satisfy the test. A new field
    // added to these lists therefore doesn't make earlier records invalid.
    const auto are = [&](std::initializer_list<KeyView> keys, bool (*test)(const Value&)) {
        return std::ranges::all_of(
            keys, [&](const KeyView& key) { return !profile.has(key) || test(profile[key]); });
    };
    constexpr auto is_count = [](const Value& number) { return number.is_whole(0, INT64_MAX); };
    constexpr auto are_counts = [](const Value& record) {
        return record.is_dict() && std::ranges::all_of(record.dict(), [](const auto& entry) {
                   return entry.value.is_whole(0, INT64_MAX);
               });
    };
    constexpr auto are_supplies = [](const Value& record) {  // each becomes a thing of its own
        // The limit holds for each supply by itself: 10,000 pieces of bait pass, 10,001 make the
        // whole record invalid.
        constexpr Int MOST = 10'000;
        return record.is_dict() && std::ranges::all_of(record.dict(), [](const auto& entry) {
                   return entry.value.is_whole(0, MOST);
               });
    };
    const auto is_catch = [&](const Value& caught) {
        return FishingInventory::catch_error(caught, day).empty();
    };
    const Value& pending = profile["pending"];
    // An empty pending entry means that no catch waits. Otherwise it must pass the same test as
    // every fish in the list, which may hold at most COUNT_LIMIT of them. This is worked out
    // before the kinds of the fields are tested below, and the last line joins both results.
    const bool are_fish = (pending.empty() || is_catch(pending)) &&
                          profile["fish"].size() <= FishingCapacity::COUNT_LIMIT &&
                          std::ranges::all_of(profile["fish"].list(), is_catch);
    const bool is_sound = are({"version", "rod_inventory_version", "bait_inventory_version",
                               "equipped_rod_uid", "next_id", "xp", "meat_g", "remainder_g"},
                              is_count) &&
                          are({"supplies"}, are_supplies) && are({"weight_records"}, are_counts) &&
                          are({"equipped"}, [](const Value& rod) { return rod.is_text(); }) &&
                          are({"fish"}, [](const Value& list) { return list.is_list(); }) &&
                          are({LINE_IS_OUT}, [](const Value& is_out) { return is_out.is_flag(); }) &&
                          are({"pending", "rods", "attachments", "secondary_attachments", "tackle_storage"},
                              [](const Value& record) { return record.is_dict(); });
    return profile.is_dict() && is_sound && are_fish ? "" : "钓鱼职业记录无效。";
}

}  // namespace FishingProfile
