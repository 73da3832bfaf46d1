// How a saved world is checked, part by part. Every part has its file and its table of checks: the first that
// finds a fault speaks, so their order is behaviour. Reads never fail, so a check may well look at what only
// a later one judges.
#pragma once

#include <concepts>
#include <span>
#include <string>
#include <variant>

#include "rules/day/save_snapshot.h"
#include "rules/items/armor.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/food_quality.h"
#include "rules/items/item_catalog.h"
#include "rules/items/weapons.h"

namespace SnapshotChecks {

// What has to hold, and what the player reads when it doesn't:
//
//     {"minute", [](const Value& minute) { return minute.is_whole(420, 1800); }, "存档时间无效。"}
//
// With a key it applies where the subject has such an entry. The test looks at that entry, at the subject or
// at both. One that finds the words itself returns them, or "", and needs no message.
template <class Subject>
class Check {
    using Test = std::variant<bool (*)(const Value&), bool (*)(const Subject&),
                              bool (*)(const Value&, const Subject&), std::string (*)(const Value&),
                              std::string (*)(const Subject&), std::string (*)(const Value&, const Subject&)>;

public:
    consteval Check(KeyView key, Test test, const char* message = nullptr)
        : _key(key), _test(test), _message(message) {
        const bool has_words = test.index() >= 3;
        if (has_words != (message == nullptr)) throw "a message goes with a test that has no words itself";
    }
    consteval Check(Test test, const char* message = nullptr) : Check("", test, message) {}

    std::string error(const Subject& subject) const {
        const Value* entry = _key.text().empty() ? &subject.entries : subject.entries.find(_key);
        if (!entry) return "";
        return std::visit([&](auto test) { return _told(_ask(test, *entry, subject)); }, _test);
    }

private:
    template <class Answer>
    static Answer _ask(Answer (*test)(const Value&), const Value& entry, const Subject&) {
        return test(entry);
    }
    template <class Answer>
    static Answer _ask(Answer (*test)(const Subject&), const Value&, const Subject& subject) {
        return test(subject);
    }
    template <class Answer>
    static Answer _ask(Answer (*test)(const Value&, const Subject&), const Value& entry,
                       const Subject& subject) {
        return test(entry, subject);
    }
    std::string _told(bool holds) const { return holds ? "" : _message; }
    std::string _told(std::string error) const { return error; }

    KeyView _key;
    Test _test;
    const char* _message;
};

template <class Subject>
std::string first_error(std::span<const Check<Subject>> checks, const Subject& subject) {
    for (const Check<Subject>& check : checks) {
        if (std::string error = check.error(subject); !error.empty()) return error;
    }
    return "";
}

// Tests that many tables need.
template <Int LEAST, Int MOST = INT64_MAX>
bool whole(const Value& value) {
    return value.is_whole(LEAST, MOST);
}
// Of one line at the counter, so that it can be multiplied and added up.
inline constexpr Int MOST_UNITS = 1'000'000, MOST_MONEY = 1'000'000'000;
inline bool flag(const Value& value) { return value.is_flag(); }
inline bool are_counts(const Value& record, std::initializer_list<KeyView> keys) {
    return std::ranges::all_of(keys, [&](const KeyView& key) { return whole<0>(record[key]); });
}

// The world under check, with what many of its parts are judged by.
struct SavedWorld {
    const Value& entries;
    const ItemPlaces& places;  // of its items
    const Value& sound;        // from which it has grown, or nothing
    Value changed_items;       // since then, or all when something has changed by which all are judged
    // 0 when there never was such a schema.
    Int schema = entries["schema"].is_whole(1, SCHEMA) ? entries["schema"].whole() : 0;
    Int day = entries["day"].whole(), yesterday = difference(day, 1);
    Int next_uid = entries["next_uid"].whole();
    const Value& items = entries["items"];
    const Value& inventories = entries["inventories"];
    const Value& shop = inventories["shop"];
    const Value& expedition = entries["exploration"];

    // What needs a look where items are judged by something else, too: by this, and by that before.
    const Value& items_judged_by(const Value& other, const Value& before) const {
        return other == before ? changed_items : items;
    }
};

// Goods, in the shop or on offer, and what their state says of them.
struct Goods {
    const SavedWorld& world;
    const Value& record;
    const Value& entries = record["state"];
    const std::string& kind = record["kind"];
    const ItemDefinition& definition = ItemCatalog::get_definition(record["kind"]);
};

// Tests of them, for the one table and for the other.
template <std::derived_from<Goods> Subject>
bool is_level(const Value& level, const Subject& goods) {
    return (FacilityUpgrade::has_upgrades(goods.kind) || goods.kind == "water_pit") && level.is_whole(1, 3);
}
template <std::derived_from<Goods> Subject>
bool is_durability(const Value& durability, const Subject& goods) {
    const bool wears = goods.definition.category == "weapon" || Armor::is_armor(goods.kind);
    return !wears || durability.is_whole(0, 100);
}
template <std::derived_from<Goods> Subject>
bool is_magazine(const Value& loaded, const Subject& goods) {
    if (goods.definition.category != "weapon") return true;
    const WeaponProfile* weapon = Weapons::base_profile(goods.kind);
    return loaded.is_whole(0, weapon ? weapon->magazine : 0);
}
template <std::derived_from<Goods> Subject>
bool is_batch_day(const Value& born_day, const Subject& goods) {
    return !FoodQuality::carries_batch_day(goods.kind) || born_day.is_whole(1, goods.world.day);
}

// The parts. Each returns the first fault that it finds, or "".
std::string shop_error(const SavedWorld& world);
std::string items_error(const SavedWorld& world);
std::string containers_error(const SavedWorld& world);
std::string loans_error(const SavedWorld& world);
std::string customers_error(const SavedWorld& world);
std::string commissions_error(const SavedWorld& world);
std::string layout_error(const SavedWorld& world);
std::string insurance_error(const SavedWorld& world);

}  // namespace SnapshotChecks
