// Regulars who will be back: once, for what the shop didn't have, or every four days. The appointments are
// kept in Relationships::visits; when one is due, it becomes the wish of that contact's customer.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/morning_news.h"

class Relationships;
class Trading;

namespace CustomerVisits {

void attach(Trading& trading, Int day);  // who comes today because of an appointment comes first
bool came_as_agreed(const Value& customer);

// "later", "regular", "substitute" or "cancel", agreed with the customer at the counter.
std::string act(Trading& trading, const std::string& action);

// A wish is over, served or given up. Does nothing for one that came from no appointment.
void finish(Trading& trading, const Value& customer, bool fulfilled = true);

// The customer at the counter has to go. If he came as agreed and hasn't got it, he will try again some days
// later: otherwise he would come every day, before everybody else. The text tells the player so.
void send_away(Trading& trading);
std::string next_visit(const Trading& trading, const Value& customer);

std::string note(const Relationships& relations);  // all appointments, for the player
// On the morning before: what he orders now is there in time.
MorningNews news(const Relationships& relations, Int day);
std::string validate(const Value& visits);

}  // namespace CustomerVisits
