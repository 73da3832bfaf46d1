// What a customer is like and what he says: his temper, the haggling over the whole basket, his walking out.
// It lives in his record under "social". Who haggles does so on a copy of the shop (CounterActions), as an
// offer changes people's minds before it may be refused.
#pragma once

#include <string>
#include <string_view>

#include "base/value.h"

class Trading;

namespace CustomerSocial {

inline constexpr Int MOST_ROUNDS = 3;
Int rounds_left(const Value& customer);  // proposals that he will still hear

struct Temper {
    std::string_view id, name;
};
inline constexpr Temper TEMPER_NAMES[] = {
    {"easy", "爽快"}, {"careful", "谨慎"}, {"shrewd", "精明"}, {"impatient", "急躁"}};

bool is_temper(std::string_view id);
Int temper_of(const Value& customer);  // its place in that table; the first for one that isn't there

// Gives a customer his temper and his first line; one who has them gets what his record lacks.
void ensure(Edit customer, Int day, Int index = 0);
std::string validate(const Value& social);

// What he lets off, in cash, when the shop takes all that he has brought.
Int wholesale_percent(const Value& customer);
Int discount(const Value& lines, const std::string& mode, const Value& offers,
             const Value& customer = Dict());

// Haggling is about one order. `matches` while it still is the same; whoever changes the order forgets it
// with `invalidate`. The rounds that it took are not forgotten.
bool matches(const Value& customer, const std::string& mode, const Value& lines);
void invalidate(Edit customer);

const std::string& dialogue(const Value& customer);       // what he says now
void say(Edit customer, const std::string& text);         // from now on; nothing for one who is no talker yet
void ask(Edit customer, const std::string& text);         // what he came for, a space after his hello
void begin_with(Edit customer, const std::string& text);  // he has said nothing yet, and says this alone

// He comes to the counter, and begins to speak.
void greet(Trading& trading);
// What the last deal has left him to say, he says now.
void speak_up(Trading& trading);

// The player names a total for the basket, or takes the customer's own.
std::string offer_price(Trading& trading, Int amount, bool accept_counter = false);
// The customer's own total for what is on the counter, when the player gains by it; 0: there is none.
Int better_offer(const Trading& trading);

}  // namespace CustomerSocial
