// The new player's course, as the shop's record "tutorial" remembers it, and what the rest of the game tells
// it. A shop without the record has no course; then all of this does nothing.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/value.h"

class GameState;
class Trading;

namespace TutorialProgress {

inline constexpr std::string_view STEPS[] = {
    "open",   "inspect",   "offer", "confirm", "bell",  "second", "sign",     "display", "animal", "manage",
    "feeder", "load_feed", "feed",  "water",   "close", "rest",   "products", "collect", "done"};

inline constexpr Int COURSE_SALES = 2;

const Value& record_of(const GameState& state);  // nothing when the shop has none

// The grids without this record. Whoever compares them with what they were leaves it out: reading a card
// changes nothing in the shop.
Dict without_record(const Dict& inventories);

Int owner(const GameState& state);  // the animals' home that the course cares for: the first on the floor

// The record of a course that begins today. A fresh one belongs to a new shop: its first buyers are sent to
// learn from.
Dict initial(const GameState& state, bool fresh = true);
Dict migrated(const GameState& state);  // the record as it is written today; empty when there is none

// While the first buyers are there to learn from, nobody else's affairs come in between.
bool teaching(const GameState& state);

// The first buyers (first_buyers.cpp). Whoever stands at the counter then asks for one thing that the shop
// has and that he can pay. Until he has said so he is asked anew: before the shop opens he has no money yet.
void prepare_customer(Trading& trading);
std::vector<Int> candidates(const GameState& state);  // what he may ask for, the best first
Int sale_item(const Trading& trading);  // what the customer at the counter would buy now; 0: nothing

// Told by the counter after a sale, and by whoever moves things just before they move.
void sale(GameState& state, Int amount, const std::string& customer = "");
void transferred(GameState& state, const std::string& source, const std::string& destination, Int quantity);

}  // namespace TutorialProgress
