// What the careers beyond the counter have in common on the telephone.
#pragma once

#include <string>

#include "base/value.h"

class ShopFront;

namespace BusinessCareersUi {

// Takes a step of a career (`CareerTransactions`), with the quote that he was shown. Refused, he is told why:
// false.
bool run(ShopFront& front, const std::string& system, const std::string& operation,
         const Value& args = Dict());

}  // namespace BusinessCareersUi
