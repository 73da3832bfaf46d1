// Which stacks a customer takes for the same goods. On the counter and on the invoice they are one line, with
// all their units.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;
class Trading;

namespace SaleGroups {

struct Line {
    Int key;  // the stack that was laid out first: the others are shown as it looks
    std::string kind;
    Int price;              // of a unit
    Int quantity, maximum;  // units on the counter, and in the shop
};
std::vector<Line> sell_lines(const Trading& trading);  // of the basket, in the order of laying out
Line line_of(const Trading& trading, Int uid);         // also when nothing of it lies there

bool look_alike(const GameState& state, Int left, Int right);
// What lies in a device, as new eggs do, is a group of its own.
bool same_sale_group(const GameState& state, Int left, Int right);
// A stack and its like, as far as they can be sold from where they lie. None when the stack itself can't.
std::vector<Int> sale_group_uids(const GameState& state, Int uid);

// Of a group, the stack that gives the next unit, and the one that gets it back; 0 when there is none. What
// was laid out comes first, then the floor and the boxes: what he has packed in a bag is sold last.
Int next_to_add(const GameState& state, const Dict& laid_out, std::vector<Int> group);
Int next_to_take_back(const GameState& state, const Dict& laid_out, std::vector<Int> group);
std::string sale_add_error(const Trading& trading, Int uid);  // why not one more; want of money is no reason

}  // namespace SaleGroups
