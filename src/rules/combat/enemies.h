// Who attacks the player in a fight, and what each of them can do.
#pragma once

#include <string>
#include <vector>

#include "base/numbers.h"

struct EnemyKind {
    std::string kind, name;
    Int health = 0;
    Int speed = 0;                 // cm a tick
    Int damage = 0, interval = 0;  // of its blows, and the ticks between them
    std::vector<Int> special_at;   // how near it has come, in cm, for each use of what only it can do
    Int windup = 0;                // ticks, to prepare that
    Int followers = 0;             // who wait for its call
    double shot_share = 1;         // of the damage of a shot, that gets through its skin

    // For the player's eyes.
    std::string color;  // RRGGBB, of its life above its head
    bool large = false;
    std::string trait = "靠近后会发动攻击。";  // how it fights, in a sentence

    bool is_special() const { return !special_at.empty(); }
};

namespace Enemies {

const std::vector<EnemyKind>& all();
const EnemyKind& get(const std::string& kind);  // of nobody known, one without any strength

// The first who could do something that nobody else can. Saved fights are drawn from them again, so nobody
// new joins them.
const std::vector<std::string>& first_specials();

}  // namespace Enemies
