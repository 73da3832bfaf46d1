// A world in its saved form, together with what checking it has found. Copies cost a count, and what one of
// them was told needn't be found out again. Each thread has its own copy.
#pragma once

#include <optional>
#include <string>

#include "base/value.h"
#include "rules/items/item_places.h"

// A world without a fault, and where its things lie. What a later one shares with it needs no second look.
struct SoundWorld {
    Value world;
    ItemPlaces places;
};

class SaveSnapshot {
public:
    SaveSnapshot() = default;
    SaveSnapshot(Value world) : _world(std::move(world)) {}
    // It has grown from that in this game, so nothing in it is of an older form.
    SaveSnapshot(Value world, SoundWorld before)
        : _world(std::move(world)), _before(std::move(before)), _is_of_today(true) {}

    const Value& world() const { return _world; }
    const std::string& error() const;  // the first thing wrong with it, for the player, or ""
    bool is_of_today() const { return _is_of_today; }
    SoundWorld found_sound() const { return error().empty() ? SoundWorld{_world, _places} : SoundWorld(); }

    friend bool operator==(const SaveSnapshot& a, const SaveSnapshot& b) { return a._world == b._world; }

private:
    Value _world;
    mutable SoundWorld _before;  // until it has been looked at
    mutable ItemPlaces _places;  // from then on
    mutable std::optional<std::string> _error;
    bool _is_of_today = false;
};

namespace SnapshotChecks {

inline constexpr Int SCHEMA = 13, STACK_POLICY = 3, FISH_GRID_POLICY = 2;  // as they are written today

// Written by a game that is newer than this one, which can't know what it holds.
inline bool is_of_later_version(const Value& world) { return world["schema"].whole() > SCHEMA; }
inline constexpr const char* LATER_VERSION = "这份存档来自更新版本的游戏，请先更新游戏。";

// Loading repairs a world that is wrong in this way only, and knows it by how the message begins.
inline constexpr const char* OVERLAP = "存档物品占格存在冲突。";

// Every schema there ever was is accepted. What is found first is decided by a fixed order, so the same fault
// always gives the same sentence.
std::string validation_error(const Value& world);
// The same, for one that has grown from `sound_before`. The places are those of its items.
std::string validation_error(const Value& world, const ItemPlaces& places, const Value& sound_before);

}  // namespace SnapshotChecks
