// What the player has learnt: six skills, each with experience that only grows, a level from 1 to 10 and
// talents. Other rules ask for the effect they need and never look at levels themselves.
#pragma once

#include <span>
#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace Proficiency {

struct Branch {
    const char *key, *name;
};
inline constexpr Branch NAMES[] = {{"combat", "战斗"},    {"trade", "交易"}, {"farming", "种植"},
                                   {"husbandry", "养殖"}, {"craft", "制造"}, {"fishing", "钓鱼"}};

struct Talent {
    Int level = 0;
    std::string name, description;
    std::string effect;
    double value = 0;  // of the effect from that level on
};
const std::vector<Talent>& talents(const std::string& branch);  // by level

Int xp(const GameState& state, const std::string& branch);
Int level(const GameState& state, const std::string& branch);
std::span<const Int> thresholds(const std::string& branch);  // the experience for each level
Int cap(const std::string& branch);                          // the most there is to gain

void award(GameState& state, const std::string& branch, Int amount);
void trade_credit(GameState& state, Int value);  // 1 experience for every 10 in cash; the rest is kept
Int fishing_xp_for(Int value);                   // for landing a fish of that value

// "学会了「识货」", or "" when these levels brought no talent. Only the highest new one is named.
std::string learnt(const std::string& branch, Int before, Int now);
// "交易升到5级，学会了「识货」", or "" when the level is none higher.
std::string level_message(const std::string& branch, Int before, Int now);

// A factor, or for some effects an amount to add. Without a talent for it 1, or nothing to add.
double effect(const GameState& state, const std::string& key);

// How many whole units an amount such as 0.9 comes to, with what earlier ones left over in the owner's state.
// Only `apply` writes down what is left over now.
Int cost(const Value& owner, const KeyView& remainder_key, double amount);
Int cost(Edit owner, const KeyView& remainder_key, double amount, bool apply);

Dict fishing_fight(const GameState& state, const Value& specification);  // made easier by skill

std::string validation_error(const Value& record);

}  // namespace Proficiency
