// What the shop gets from a customer, for cash or for other goods. Things are placed with put_units; a tip
// about a place on the map is no thing, and is learnt when the deal is done.
#pragma once

#include <string>

#include "base/value.h"

class GameState;
class Trading;

namespace BoughtGoods {

// The state of what comes out of an offer. Sold on, it earns no trade experience.
Dict properties(const Trading& trading, const Value& offer);

// An offer as the thing that it will be. An animal looks the same before and after: it gets a uid which gives
// it its looks, once the next one is chosen for it.
Value as_item(const Value& customer, const Value& offer);
void choose_uid(GameState& shop, const Value& customer, const Value& offer);

void take_from(Edit customer, const Value& lines, Int paid);  // he has that much less to offer

// Of so many units of a kind, how many he has sold himself today and not had back yet, and what he got.
struct Sold {
    Int units = 0, paid = 0;
};
Sold sold_today(const Value& customer, const std::string& kind, Int units);
void give_back(Edit customer, const std::string& kind, Int units);

// Notes the place that an intel offer tells of among those of the same deal. Its refusal, or "".
std::string note_place(const Trading& trading, const Value& offer, List& places, const char* known_already);
void learn_places(Trading& trading, const List& places);  // nobody sells them any more
// What the seller says of them, or "" when nothing of what he sold tells of a place.
std::string map_line(const Trading& trading, const List& lines);

}  // namespace BoughtGoods
