// A world in its saved form, together with what checking it has found. Copies cost a count, and what one of
// them was told needn't be found out again. Each thread has its own copy.
#pragma once

#include <optional>
#include <string>

#include "base/value.h"

class SaveSnapshot {
public:
    SaveSnapshot() = default;
    // `sound_before` is a world without a fault, from which this one has grown: what both share needs no
    // second look.
    explicit SaveSnapshot(Value world, Value sound_before = {})
        : _world(std::move(world)), _sound_before(std::move(sound_before)) {}

    const Value& world() const { return _world; }
    const std::string& error() const;  // the first thing wrong with it, for the player, or ""

    friend bool operator==(const SaveSnapshot& a, const SaveSnapshot& b) { return a._world == b._world; }

private:
    Value _world;
    mutable Value _sound_before;  // until it has been looked at
    mutable std::optional<std::string> _error;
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
std::string validation_error(const Value& world, const Value& sound_before = {});

}  // namespace SnapshotChecks
