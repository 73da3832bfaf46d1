// What the player and a customer settle at the counter. Each is tried on a copy, written and made real, or
// refused with a sentence; `customer` is the id of the one whom the player saw.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;
class SaveStore;

namespace CounterActions {

// The basket changes hands. Bought goods go to an inventory, those of the anchor's line to a cell of it.
std::string complete_trade(DayCycle& cycle, SaveStore& store, const std::string& destination = "shop",
                           Cell cell = {-1, -1}, const std::string& anchor = "",
                           bool allow_shortfall = false);
std::string negotiate_price(DayCycle& cycle, SaveStore& store, Int amount, bool accept_counter = false);
std::string try_bargain(DayCycle& cycle, SaveStore& store);
std::string exchange_trade(DayCycle& cycle, SaveStore& store, const std::string& customer, const Value& give,
                           const Value& take, bool waive = false);
std::string visitor_event(DayCycle& cycle, SaveStore& store, const std::string& customer, Int uid = 0,
                          bool decline = false);
std::string arrange_customer_visit(DayCycle& cycle, SaveStore& store, const std::string& customer,
                                   const std::string& action);
std::string fishing_story_action(DayCycle& cycle, SaveStore& store, const std::string& customer,
                                 const std::string& action);
std::string deliver_order(DayCycle& cycle, SaveStore& store, const Value& expected);

// One thing, or many, for somebody who comes for what he booked. The quote of a batch holds the whole world
// that it was worked out from: whatever changes until it is confirmed, it has to be looked at again.
std::string bulk_drop(DayCycle& cycle, SaveStore& store, const std::string& customer, Int uid);
Dict bulk_batch_preview(const DayCycle& cycle, const List& uids);
std::string bulk_batch(DayCycle& cycle, SaveStore& store, const Value& expected);

// The shop mends nobody's equipment any more. What a customer of old left here only goes back to him as it
// is.
std::string receive_customer_repair();
std::string repair_customer(DayCycle& cycle, SaveStore& store, const std::string& customer, Int fee = 0,
                            bool accept_counter = false, bool as_it_is = false);
std::string return_unrepaired(DayCycle& cycle, SaveStore& store, const std::string& customer);

}  // namespace CounterActions
