// What regulars trust the shop with. They book in four tiers, from what a neighbour needs to what a caravan
// takes along: the higher ones ask for more, pay better and bring something along, and come to a shop that
// has proved itself.
#pragma once

#include <string>
#include <string_view>

#include "base/chance.h"
#include "base/value.h"

class GameState;

namespace OrderProgression {

struct Tier {
    std::string_view id, title;
    Int premium;    // percent on top, for a booking that is bought in full
    Int days;       // from the offer until he comes
    Int first_day;  // of such offers
};
inline constexpr Tier TIERS[] = {{"small", "批量采购", 15, 3, 7},
                                 {"camp", "营地采购", 25, 5, 14},
                                 {"professional", "生产采购", 35, 5, 21},
                                 {"caravan", "商队采购", 40, 7, 28}};
const Tier& tier_of(const Value& booking);  // one from before there were tiers is small

// What a shop can be known for. Its facilities bring professional bookings of that focus.
inline constexpr std::string_view FOCI[] = {"food", "water", "farm", "repair", "smoke"};

// Gives an offer its tier, its day, its reward and what it is about; how much of it comes afterwards, out of
// the same stream (BulkOrders::expand).
void enrich(const GameState& state, Edit offer, Random& chance, Int reputation);

// A booking was bought in full: it counts, and its reward waits to be fetched. Returns its kind, or "".
std::string finish(GameState& state, const Value& booking);

std::string rewards_text(const Value& booking);     // what comes on top when all of it is there
bool is_reward(const std::string& kind);            // by its name: a blueprint or a rare material
std::string extra_validation(const Value& record);  // of what is written down here

}  // namespace OrderProgression
