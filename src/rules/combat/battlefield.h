// What every rule of a fight asks of its record.
#pragma once

#include "base/value.h"

namespace Battlefield {

inline bool is_alive(const Value& enemy) { return enemy["health"].whole() > 0; }
inline bool has_arrived(const Value& enemy) { return is_alive(enemy) && enemy["spawn_in"].whole() == 0; }
inline bool can_be_hit(const Value& enemy) { return has_arrived(enemy) && enemy["hidden"].whole() == 0; }
// Called by another enemy, for whom it waits until then.
inline bool is_follower(const Value& enemy) { return enemy["owner"].whole() > 0; }

// A timer runs down, somebody loses health: never below 0.
inline void lower(const Edit& record, const KeyView& key, Int by = 1) {
    if (const Int before = record[key].whole(); before > 0) record[key] = std::max<Int>(0, before - by);
}

}  // namespace Battlefield
