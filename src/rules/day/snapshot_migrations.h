// Saves of earlier versions, brought to the form of today.
#pragma once

#include <string>

#include "base/value.h"

namespace SnapshotMigrations {

// Changes a world that has been found sound. Refused, it is half done: work on a copy.
std::string bring_up_to_date(Value& world);

}  // namespace SnapshotMigrations
