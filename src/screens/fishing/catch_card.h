// A caught fish among others at home: what it is, and what it gives in the kitchen.
#pragma once

#include "base/value.h"

class Column;
class Control;

namespace CatchCard {

inline constexpr const char* NOT_CUT = "观赏鱼及不足100克的鱼不剔肉。";

Column& add(Control& list, const Value& caught);   // for its buttons, too
bool add_food(Column& card, const Value& caught);  // true: it can be cut
}  // namespace CatchCard
