// When two stacks are the same stack, and what may be used. Food keeps for ever.
#pragma once

#include <string>

#include "base/value.h"

namespace FoodQuality {

// The part of a state that tells stacks apart: without batch days, trade credit and marks that say nothing.
Dict stack_state(const std::string& kind, const Value& properties);
bool same_stack(const Value& a, const Value& b);  // two item records of one kind and identity

bool carries_batch_day(const std::string& kind);  // the food kinds that know the day they were made
bool usable(const Value& item);                   // all but vegetables that are still pickling
Int pickling_days(const Value& item, Int day);    // that those still take
double price_factor(const Value& item);           // 0 for what can't be used yet, else 1

}  // namespace FoodQuality
