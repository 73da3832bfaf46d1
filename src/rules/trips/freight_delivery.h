// Where the camps lie that ask for goods, and how somebody is on his way to one.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace FreightDelivery {

Point site_for(Int camp);       // where a camp that asks for goods lies on the map
std::string site_id(Int camp);  // what that site is called: "freight_2"
bool has_radio(const GameState& state);

// {vehicle, minutes, fuel} of the first trips, which took as long as the call said, wherever the camp lay.
// Whoever is still on one comes home that way.
Dict transport(const Value& demand, const std::string& vehicle);
bool driving(const std::string& vehicle);  // attacked on the road, he drives on; otherwise he fights
std::string trip_vehicle(const Value& trip);
Int trip_minutes(const Value& trip);  // home

std::vector<Value> trip_goods(const GameState& state, const Value& trip);  // what he may sell there

// What a saved trip says of its vehicle, its way and its fuel.
std::string validation_error(const Value& trip, const Value& shop);

}  // namespace FreightDelivery
