// Being with a merchant, which is a way of being out (stays.h): from home, from another merchant, or in the
// middle of an outing, which waits meanwhile. The shop's record "merchant_visit" is there as long as he is:
// {version, merchant, bag, vehicle, day, return_minutes, fuel_credit, revision}.
//
//     Dict way = preview_visit(cycle, "hardware", bag, "walk");              // or "shop", for the way home
//     std::string refusal = explore_action(cycle, store, "merchant_visit", way);
//
// Quotes hold the world as it was, so whatever changes meanwhile makes the action refuse them.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;
class GameState;

namespace MapMerchants {

bool active(const GameState& state);
Dict visit(const GameState& state);  // empty when he isn't with any
void end_visit(GameState& state);    // and what was bought there last can't be given back any more

inline constexpr const char* OUT_OF_FUEL = "燃料不足，请提前带足燃料，回家补充后再出发。";
// {destination, origin: a site, bag, vehicle, context, way, error}. All that the way costs is known when it
// says that he lacks strength, time or fuel.
Dict preview_visit(const DayCycle& cycle, const std::string& destination, Int bag,
                   const std::string& vehicle);
std::string travel(DayCycle& cycle, const Value& expected);

std::string visit_error(const Value& record, const Value& world);

// For the other steps with a merchant.
Value context(const DayCycle& cycle);  // the world, but for what he learns and what he bought last
std::string trade_refusal(const DayCycle& cycle);   // why he can't deal with merchants now, or ""
bool is_trip_bag(const GameState& state, Int uid);  // a bag that stands ready on the shop's floor
bool is_truck_broken(const GameState& state, const std::string& vehicle);

}  // namespace MapMerchants
