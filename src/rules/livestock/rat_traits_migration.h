// In old saves males may carry traits that only females can have.
#pragma once

#include "base/value.h"

namespace RatTraitsMigration {

void migrate(Edit snapshot);

}  // namespace RatTraitsMigration
