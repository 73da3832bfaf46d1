// Bookings: a regular tells today what he'll need, and comes for it some days later. He pays what everybody
// pays, and a premium when he gets all of it.
//
// From the second week on one customer a day may ask. What the player agrees to waits among the `active`
// bookings for its day, on which BulkOrders takes over. Who finds it forgotten, or is put off, thinks less of
// the shop.
#pragma once

#include <string>
#include <string_view>

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;
class Trading;

namespace SmallOrders {

inline constexpr Int FIRST_DAY = 7;
inline constexpr std::string_view KINDS[] = {"water", "biscuit", "potato", "bandage",  // what is asked for
                                             "scrap", "ammo",    "soap",   "cigarette"};
inline constexpr Int USUAL_LIMIT = 2, HIGH_LIMIT = 3;  // bookings at a time

// The shop's record. Reading it creates nothing: a shop that never had one reads like one without bookings.
Dict data(const GameState& state);
Edit edit_data(GameState& state);

Int limit(const GameState& state);
void raise_limit(GameState& state);  // a licence does, and so does a camp that knows the shop
Dict for_contact(const GameState& state, const std::string& contact);
Dict offer_for(const Trading& trading);  // what the customer at the counter asks for, or nothing

// The morning. The player is told first who comes today, and who has come in vain.
MorningNews news(const GameState& state);
// Then it happens: who was forgotten, who comes today, and who asks for something new. Once a day.
void prepare_day(Trading& trading);

// The player's answer. `expected` is what he was shown.
std::string decide(Trading& trading, const Value& expected, bool accept);
std::string abandon(Trading& trading, const Value& expected);
// Bookings were once handed over piece by piece. What is left of it tells how it is done today: the plan for
// {id, uid, amount} with its error, and the action that wants one.
Dict quote(const Trading& trading, const std::string& id, Int uid, Int amount);
std::string deliver(const Trading& trading, const Value& expected);

// The first line of a booking that such a thing would still help to fill, or -1.
Int matching_line(const Value& booking, const Value& item);

// Saves (booking_record.cpp).
std::string label(const Value& booking);  // all that was booked, also by one from version 1
void migrate(GameState& state);  // bookings as they were once delivered, to what is still missing of them
std::string validation_error(const Value& record, Int day);

}  // namespace SmallOrders
