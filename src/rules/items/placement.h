// Which thing may lie on which grid, whatever room there is.
#pragma once

#include <string>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"

struct Placing {
    const GameState& state;
    const std::string& kind;
    const ItemDefinition& definition;
    const std::string& inventory;
    std::string location;  // the kind of that inventory
    Cell cell;
    bool rotated;
    Int moved_uid;            // 0 for a new thing
    const Value& moved;       // its record, or nothing
    const Value& properties;  // the state it is judged by

    bool into(std::string_view place) const { return location == place; }
    bool into_any(std::initializer_list<std::string_view> places) const {
        return is_one_of(location, places);
    }
    bool is_any(std::initializer_list<std::string_view> kinds) const { return is_one_of(kind, kinds); }
    bool in_category(std::string_view category) const { return definition.category == category; }
    bool comes_from_elsewhere() const { return !moved.is_nothing() && moved["inventory"] != inventory; }
};

// The first refusal, or "".
std::string placement_refusal(const Placing& placing);
