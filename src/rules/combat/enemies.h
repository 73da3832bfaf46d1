// Who attacks the player in a fight, and what each of them can do.
#pragma once

#include <string>
#include <vector>

#include "base/numbers.h"

// What only one kind can do, and does once or twice in a fight.
enum class Special { none, spit, slime, charge, burst, summon, throw_follower, hide };

struct EnemyKind {
    std::string kind, name;
    Int threat = 0, since = 0;  // from which it is drawn for fights; 0: it is one of the ordinary ones
    Int health = 0;
    Int speed = 0;                 // cm a tick
    Int damage = 0, interval = 0;  // of its blows, and the ticks between them
    Special special = Special::none;
    std::vector<Int> special_at;  // how near it has come, in cm, for each use of that
    Int windup = 0;               // ticks, to prepare that
    Int followers = 0;            // who wait for its call
    double shot_share = 1;        // of the damage of a shot, that gets through its skin

    // For the player's eyes.
    std::string color;  // RRGGBB, of its life above its head
    bool large = false;
    std::vector<std::string> looks;            // in turn; see ApprovedArt::look
    std::string trait = "靠近后会发动攻击。";  // how it fights, in a sentence

    bool is_special() const { return special != Special::none; }
};

namespace Enemies {

const std::vector<EnemyKind>& all();
const EnemyKind& get(const std::string& kind);  // of nobody known, one without any strength

// Whom a fight may have beside the ordinary ones, by its threat and by the revision of the rosters when it
// began. Saved fights are drawn again.
std::vector<const EnemyKind*> drawn_for(Int threat, Int revision);

}  // namespace Enemies
