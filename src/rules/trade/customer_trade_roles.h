// Who only buys from the shop, who only sells to it, and who does both.
#pragma once

#include <string>

#include "base/value.h"

namespace CustomerTradeRoles {

std::string for_contact(const std::string& contact);  // "buyer", "seller" or "both"

bool buys(const Value& customer);
bool sells(const Value& customer);
bool wants_something(const Value& customer);   // that he hasn't got yet
bool brings_something(const Value& customer);  // that the shop hasn't bought yet
std::string caption(const Value& customer);
std::string error(const Value& customer, const std::string& mode);  // the desk's: in "sell" he buys

// Gives the customer his role, and takes away what doesn't go with it.
void prepare(Edit customer);

}  // namespace CustomerTradeRoles
