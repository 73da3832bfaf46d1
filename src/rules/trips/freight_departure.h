// Setting out for a camp, from home or from wherever he is, and driving on from one camp to the next. Quotes
// are what the player sees, and the steps want them back.
//
//     Dict way = FreightTrade::depart_preview(cycle, call, bag, "bicycle");
//     std::string refusal = explore_action(cycle, store, "freight_depart", way);
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;
class GameState;

namespace FreightTrade {

// {id, bag, vehicle, transport: {vehicle, minutes home, fuel}, day, minute, cash, revision, demand,
// condition, fuel: at hand, cargo: all the goods that go along, travel_stamina, error}. Whoever is out finds
// there the `field` route, too, which tells what the way takes. Without a vehicle it is the one that he would
// take.
Dict depart_preview(const DayCycle& cycle, Int id, Int bag, const std::string& vehicle = "");
std::string depart(DayCycle& cycle, const Value& expected);

// What the way there takes, of a quote to a camp or to a wholesaler. The fuel is what he has to have.
struct Way {
    Int minutes, stamina, fuel;
};
Way way_of(const Value& quote);

// {id, origin, revision, minute, stamina, demand, bag, vehicle, transport, leg: {minutes, fuel},
// travel_stamina, fuel: to take, sources, error}, and the `field` route of a trip that didn't begin at home.
Dict continue_preview(const DayCycle& cycle, Int id);
std::string drive_to_next(DayCycle& cycle, const Value& expected);

// For the other trips of freight.
void begin_trip(DayCycle& cycle, Dict trip, Int minutes, Int stamina);  // he meets the road, or is there
void arrive(DayCycle& cycle);
Int encounter_seed(const GameState& state, Int source);  // every way has its own, also to the same camp

}  // namespace FreightTrade
