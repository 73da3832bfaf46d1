// How many units of a stack still earn trade experience when the shop sells them. What was bought from
// customers earns none; what was found, grown or made earns it once. Every unit that leaves or joins a stack
// goes through here. Paid units come first in a stack and leave first, unless a call says otherwise.
#pragma once

#include "base/value.h"

namespace StackTradeCredit {

inline constexpr KeyView FIELD = "trade_xp_unpaid";

Int unpaid(const Value& item);
void set_unpaid(Edit item, Int count);

// The state that `count` units taken from `offset` on carry with them.
Dict properties_for(const Value& item, Int count, Int offset = 0, bool unpaid_first = false);

void consume(Edit item, Int count, bool unpaid_first = false);  // whoever empties a stack erases it
void add(Edit item, Int count, const Value& properties = Dict());
void transfer(Edit source, Edit target, Int count);

Int sale_value(const Value& item, Int count, Int value);  // the part of a sale that earns experience
void mark_paid(Edit properties);                          // for goods bought from a customer
std::string validation_error(const Value& item);

}  // namespace StackTradeCredit
