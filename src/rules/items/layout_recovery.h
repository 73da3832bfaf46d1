// Repairs a saved world in which things overlap or stick out, by moving only those.
#pragma once

#include "base/value.h"

namespace InventoryLayoutRecovery {

Dict preview(const Value& snapshot);  // {error, items, moved}

}  // namespace InventoryLayoutRecovery
