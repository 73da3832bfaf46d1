// The one special wish that a customer may bring, and pays more for. It lives in his record under "request".
#pragma once

#include <string>

#include "base/value.h"

class GameState;
class Trading;

namespace CustomerRequests {

// Gives a customer his wish, once.
void ensure(Edit customer, Int index, Int day);

bool specifies(const Value& customer, const std::string& kind);  // he asked for it, even if he has it by now
bool custom(const Value& customer, const std::string& kind);     // and still wants some
std::string name_of_wish(const GameState& state, const Value& customer);
std::string wish_in_full(const GameState& state, const Value& customer);  // "肥皂 · 2份 · 加价15%"
void deliver(Edit customer, const std::string& kind, Int count);

// Whoever asks a cook for a dish pays at least so many percent more.
inline constexpr Int COOK_PREMIUM = 60;
void pay_cook(Edit customer);

std::string validation_error(const Value& request);

// Customers once left weapons to be repaired. One that still lies in the shop goes back as it is.
std::string return_unrepaired(Trading& trading);

}  // namespace CustomerRequests
