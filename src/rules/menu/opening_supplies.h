// What a new shop was packed with. Some of it is no thing but a lasting gift.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/day/settlement.h"

class DayCycle;
class GameState;
class Trading;

struct SupplyOption {
    std::string id, name, text;
    std::string caption, icon;  // on its card
    Int cost = 0;               // points
    bool special = false;       // one at most, and no permanent point pays for it
    Dict goods;                 // kind to units
};

namespace OpeningSupplies {

inline constexpr Int BUDGET = 8;      // points that every new shop has
inline constexpr Int BONUS_CAP = 30;  // the most that earlier shops add

// A selection is option id to count.
const std::vector<SupplyOption>& options();
const SupplyOption* find_option(const KeyView& id);  // null for an unknown one
Int cost(const Value& selection);
Int cash(const Value& selection);  // the money in it
std::string validation_error(const Value& selection, Int bonus = 0);
bool apply(GameState& state, const Value& selection, Int bonus = 0);
// The selection with so many units of an option more, or fewer. One that the points don't allow stays as it
// was.
Dict adjusted(const Value& selection, const std::string& id, Int units, Int bonus);

bool enabled(const GameState& state, const std::string& id);  // was it packed? "cat", "letter", "manual" …

// Onto the shop's floor, or into boxes on it. False as soon as a unit finds no place; the others stay.
bool give(GameState& state, const std::string& kind, Int count, const Value& properties = Dict());
bool give_all(GameState& state, const Value& goods);  // kind to units, onto the floor
bool give_packed(GameState& state, const std::string& kind, Int count);

Int cat_bonus(const GameState& state);      // how many customers the lucky cat draws today
bool letter_day(const GameState& state);    // does the letter bring a merchant today?
void add_visitors(Trading& trading);        // that merchant
Lines morning(DayCycle& cycle);             // what has ripened or come by itself
std::string use(DayCycle& cycle, Int uid);  // opens a parcel, a salvage box or a map

}  // namespace OpeningSupplies
