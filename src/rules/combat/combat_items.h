// What is thrown in a fight: from the bag to a landing point, where it bursts or burns.
#pragma once

#include <string>
#include <string_view>

#include "base/value.h"

class Combat;

struct Throwable {
    std::string_view kind;
    Int radius = 0;              // cm
    Int fuse = 0, duration = 0;  // ticks until it bursts, and for how long it burns
    Int damage = 0;              // once, or every second
    const char* description = "";
};

namespace CombatItems {

inline constexpr Int THROW_COOLDOWN = 30;  // ticks from one to the next

const Throwable* find(const std::string& kind);    // null for what isn't thrown
std::string description(const std::string& kind);  // "" for that

std::string throw_item(Combat& fight, const Value& throwing);  // {uid, distance}; "" or the refusal
void tick(Combat& fight);
bool in_area(const Value& enemy, Int distance, Int radius);
std::string validation_error(const Value& battle);

}  // namespace CombatItems
