// The way on to a camp or a wholesaler for somebody who is out already.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;

namespace MapMerchants {

// {origin, minutes, stamina, fuel: to take now, fuel_credit, return_minutes, return_fuel, context, error}.
// The destination is a site. The context is the world as it was, so whatever changes meanwhile spoils the
// quote.
Dict field_route(const DayCycle& cycle, const std::string& destination, Int bag, const std::string& vehicle);

}  // namespace MapMerchants
