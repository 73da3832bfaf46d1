// Repairs a saved world in which things overlap or stick out of their grids, by moving only those, each
// within its own grid. Any other fault is refused.
#pragma once

#include <string>

#include "base/value.h"

struct LayoutRepair {
    std::string error;
    Value items;  // the repaired table
    Int moved = 0;
};

namespace InventoryLayoutRecovery {

LayoutRepair preview(const Value& snapshot);  // changes nothing

}  // namespace InventoryLayoutRecovery
