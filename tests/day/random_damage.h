// Damage to a saved world, in any place of it.
#pragma once

#include <cmath>

#include "base/chance.h"
#include "base/text.h"
#include "base/value.h"

// What a broken file, or somebody who edits it, leaves in a place: what no rule expects, or what belongs
// elsewhere.
inline Value wrong_value(const Value& world, Random& random) {
    // Extremes of whole and real numbers, empty things of several kinds, bytes that are no text,
    // and a dict whose key is a number.
    static const List WRONG{true,
                            0,
                            1,
                            -1,
                            INT64_MIN,
                            INT64_MAX,
                            0.5,
                            NAN,
                            1e300,
                            "",
                            "dragon",
                            "container_1",
                            Cell(),
                            Cell(INT32_MIN, INT32_MAX),
                            Point(),
                            List(),
                            Dict(),
                            Value::from_bytes("\xff"),
                            List{List{}, 1},
                            Dict{{5, "five"}}};
    // Three in five come from this list, the others from somewhere in the world itself.
    if (random.real() < 0.6) return WRONG[random.index(WRONG.size())];
    const Value* other = &world;
    // Takes at least one step down from a world that has entries, so that the whole world isn't
    // put into itself. After that it goes on with 0.8 each time and stops at the latest where
    // there are no entries.
    while (!other->empty() && (other == &world || random.real() < 0.8)) {
        auto entry = other->dict().begin();
        if (other->is_list()) {
            other = &other->list()[static_cast<std::size_t>(random.index(other->size()))];
        } else {
            std::advance(entry, random.index(other->size()));
            other = &entry->value;
        }
    }
    return *other;
}

// What is almost right: of the same kind, but too much, too little, or somebody else's.
inline Value near_miss(const Value& value, const Value& world, Random& random) {
    static const List NUMBERS{0, 1, -1, 100, 1'000'000, INT32_MAX, 1'000'000'000'000'000, INT64_MAX};
    static const List REALS{0.0, -1.0, 0.001, 1e9, 1e300, -1e300};
    if (value.is_flag()) return !value.flag();
    // Of whole numbers 30 in 100 are moved by up to 2, which can also be 0. Of the other 70, 60 in
    // 100 come from NUMBERS, so 42. The last 28 look for another whole number below.
    if (value.is_whole() && random.real() < 0.3) return sum(value.whole(), random.whole(-2, 2));
    if (value.is_whole() && random.real() < 0.6) return NUMBERS[random.index(NUMBERS.size())];
    if (value.is_real() && random.real() < 0.7) return REALS[random.index(REALS.size())];
    // Draws until the kind fits. After 30 vain attempts it is nothing at all, which then counts as
    // the damage.
    for (int attempt = 0; attempt < 30; ++attempt)
        if (Value other = wrong_value(world, random); other.kind() == value.kind()) return other;
    return Value();
}

// Damages one place, at any depth, and tells which.
inline std::string damage(Edit record, const Value& world, Random& random) {
    // The record needs at least one entry. For a list this index is already the key; for a dict it
    // is exchanged for the key at that place.
    Value key = random.index(record.size());
    if (record.is_dict()) {
        auto entry = record.dict().begin();
        std::advance(entry, key.whole());
        key = entry->key;
    }
    const std::string name = "/" + to_text(key);
    // Goes only into what has entries, which keeps the rule above and ends the descent.
    const bool deeper = !record[key].empty() && random.real() < 0.8;
    if (deeper) return name + damage(record[key], world, random);
    // Entries vanish only from dicts. Those of a list are overwritten, and its length stays.
    if (record.is_dict() && random.real() < 0.2) {
        record.erase(key);
        return name + " is gone";
    }
    const bool is_near = random.real() < 0.6;
    const Value wrong = is_near ? near_miss(record[key], world, random) : wrong_value(world, random);
    record[key] = wrong;
    return name + " = " + to_text(wrong).substr(0, 80);
}
