// Out in the town a large deal is asked about once more before it is closed.
#pragma once

#include "base/value.h"

namespace TradeConfirmation {

inline constexpr Int DIRECT_LIMIT = 500;
inline bool needs_review(Int total) { return total > DIRECT_LIMIT; }

}  // namespace TradeConfirmation
