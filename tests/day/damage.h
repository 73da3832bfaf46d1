// Places in a saved world, named as a person would: "items/rat/state/sex" is the sex of the first rat,
// "inventories/cage/size" the size of the first grid of a cage, "customers/0/name" a name.
#pragma once

#include <charconv>

#include "base/value.h"

inline Value key_of(const Value& table, std::string_view name) {
    for (const auto& [key, entry] : table.dict()) {
        const bool named = key.is_text() ? key.text() == name : entry["kind"] == name;
        if (named) return key;
    }
    for (const auto& [key, entry] : table.dict()) {
        if (entry["kind"] == name && entry.has("size")) return key;
    }
    Int number = 0;
    const char* const end = name.data() + name.size();
    return std::from_chars(name.data(), end, number).ptr == end ? Value(number) : Value(name);
}

inline Edit place_in(Edit record, std::string_view path) {
    const std::size_t slash = path.find('/');
    const Edit entry = record[key_of(record, path.substr(0, slash))];
    return slash == std::string_view::npos ? entry : place_in(entry, path.substr(slash + 1));
}

// Writes there, or takes away what is there when the value is nothing.
inline void change(Value& world, std::string_view path, const Value& value) {
    if (!value.is_nothing()) return place_in(world, path).assign(value);
    const std::size_t slash = path.rfind('/');
    if (slash == std::string_view::npos) {
        world.erase(key_of(world, path));
    } else {
        const Edit record = place_in(world, path.substr(0, slash));
        record.erase(key_of(record, path.substr(slash + 1)));
    }
}
