// Some days one customer comes without money: to swap, to beg for something to eat, or to borrow 20 for three
// days. Until he has his answer, he trades nothing else.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"

class DayCycle;
class GameState;
class Trading;

namespace ShopVisitorEvents {

inline constexpr Int LOAN = 20;

void attach(Trading& trading);                                  // today's, if there is one
void prepare(Edit customer, const std::string& type, Int day);  // "barter", "beg" or "loan"
bool active(const Value& customer);                             // still waiting for his answer

// A swap: one thing of a sort for all that he has.
struct Terms {
    std::string need, label;
    Dict goods;  // kind to units
};
Terms terms(const Value& customer);
std::string reward_text(const Value& customer);
std::string offer_id(const std::string& kind);

// What of the shop's would settle it.
bool valid_food(const GameState& state, Int uid);
bool valid_payment(const GameState& state, const Value& customer, Int uid);
std::string accept_error(const GameState& state, const Value& customer, Int uid);  // why it can't be accepted
std::string resolve(DayCycle& cycle, Int uid, bool decline);

Lines morning(GameState& state);  // loans come back
std::string validate(const Value& customer);

}  // namespace ShopVisitorEvents
