// The day for which somebody has booked: he comes before everybody else, wants nothing else, and has enough
// money for all of it. He takes from each stack as much as he still needs, in as many sales as it takes.
#pragma once

#include <string>

#include "base/chance.h"
#include "base/value.h"
#include "rules/trade/trade_quote.h"

class GameState;
class Trading;

namespace BulkOrders {

// How much an offer asks for, and in the higher tiers of what. The first one that a shop ever gets is half as
// large.
void expand(Edit offer, Random& chance, bool is_first);

void prepare_visits(Trading& trading);  // today's visitors, as far as they aren't there yet
Dict active(const Trading& trading);    // what the customer at the counter has come for, or nothing

// "食物类6000大卡、净水3升": all that was booked, or what is still missing of it.
std::string caption(const Value& booking, bool remaining = false);
std::string short_caption(const Value& booking);  // the latter in few words

// For each line, how much of it the shop has for sale.
List stock(const GameState& state, const Value& booking);
// Something of what is missing is kept, lies behind the sign or is a whole fish: the sentence that says what
// makes it count, or "".
std::string held_back(const GameState& state, const Value& booking);
// Who is still to be served today with something that the shop has, be it held back, and what he wants:
// "阿禾（净水3升）", or "".
std::string waiting(const Trading& trading);
std::string waiting_at_counter(const Trading& trading);       // the same, if it is he who stands there
std::string missed_from(const Trading& trading, Int minute);  // a warning to whoever opens only then, or ""
// He stands at the counter, or is still to come today.
bool is_expected(const Trading& trading, const Value& booking);

struct Selection {
    std::string error;
    Int quantity = 0;  // of the stack, as many units as he takes
};
Selection drag_selection(const Trading& trading, Int uid);

// As Trading::quote_for, which asks here. Its `booking` is what will have become of the booking then.
TradeQuote quote(const Trading& trading, const std::string& direction, const Value& goods,
                 const std::string& tier);
void settle(Trading& trading, const TradeQuote& quote);  // after the goods and the money have changed hands

std::string client_error(const Value& customer, const Value& bookings, Int day);  // of a saved customer

}  // namespace BulkOrders
