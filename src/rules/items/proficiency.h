// What the player has learnt: six skills with levels, talents and their effects.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace Proficiency {

struct Talent {
    Int level;
    std::string name, description;
};

inline constexpr Int MAX_XP = 10200;

const std::vector<std::pair<std::string, std::string>>& names();  // branch and the name shown, in order
const std::vector<Talent>& talents(const std::string& branch);    // by level
const std::vector<Int>& thresholds(const std::string& branch);
Int cap(const std::string& branch);

Int xp(const GameState& state, const std::string& branch);
Int level(const GameState& state, const std::string& branch);
void award(GameState& state, const std::string& branch, Int amount);
void trade_credit(GameState& state, Int value);

double effect(const GameState& state, const std::string& key);
// Whole units to charge now; the rest waits in the owner's state until it is a whole one. Without `apply`
// nothing is written.
Int cost(Edit owner, const KeyView& remainder_key, double amount, bool apply = false);

Int fishing_xp_for(Int value);
Dict fishing_fight(const GameState& state, const Value& specification);
std::string validation_error(const Value& record);

}  // namespace Proficiency
