// Water and food grow scarce: from the second week on they cost more and are found less often.
#pragma once

#include <string>

#include "base/value.h"

namespace Scarcity {

double price(const std::string& kind, Int day);   // a factor, 1 or more
double search(const std::string& kind, Int day);  // the share of finds that is still there, 1 or less
void supplies(Edit customer, Int day);            // thins and reprices what a customer offers

}  // namespace Scarcity
