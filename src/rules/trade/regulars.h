// The five who come to the counter every day, whatever is on show.
#pragma once

#include "base/value.h"

class Trading;

namespace Regulars {

inline constexpr Int COUNT = 5;

Dict make(const Trading& trading, Int index, Int day);

}  // namespace Regulars
