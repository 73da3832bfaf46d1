// When two stacks are the same stack. (Food keeps for ever here; what still asks about freshness hears so.)
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace FoodQuality {

// The part of a state that tells stacks apart: without batch days, trade credit and marks that say nothing.
Dict stack_state(const std::string& kind, const Value& properties);
bool same_stack(const Value& a, const Value& b);  // two item records of one kind and identity

bool carries_batch_day(const std::string& kind);  // the food kinds that know the day they were made
bool usable(const Value& item);                   // all but vegetables that are still pickling

bool perishable(const std::string& kind);
Int remaining(const Value& item, Int day);
std::string status(const Value& item, Int day);
std::string description(const Value& item, Int day);
double price_factor(const Value& item, Int day);

}  // namespace FoodQuality
