// How many pieces of each sort a camp takes for one call. The call's record remembers them, and what it has
// got already: {quantity_version, quantity_limits, quantity_sold}.
#pragma once

#include <span>
#include <string>

#include "base/value.h"

namespace FreightDemandLimits {

struct Goods {
    std::string_view category, name;
    Int centers[3];  // pieces, by the call's level
    Int spread;      // more or fewer
};
extern const std::span<const Goods> GOODS;  // all that a camp may ask for
const Goods* find(const std::string& category);

Dict limits(const Value& demand);
Dict sold(const Value& demand);
Int remaining(const Value& demand, const std::string& category);  // 0 for what it doesn't ask for
bool available(const Value& demand);                              // it still takes something

bool migrate(Edit demand);  // writes them into a call that has none; false: it had
bool invalid(const Value& demand);

}  // namespace FreightDemandLimits
