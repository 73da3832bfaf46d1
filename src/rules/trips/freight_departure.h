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
struct Way;

namespace FreightTrade {

inline constexpr Int TIME_TO_SELL = 60;  // minutes left for a camp, or nobody sets out for it

// {id, bag, vehicle, day, minute, revision, origin: a site, way, available: fuel, demand, condition, cargo:
// all the goods that go along, error}. Without a vehicle it is the one that he would take.
Dict depart_preview(const DayCycle& cycle, Int id, Int bag, const std::string& vehicle = "");
std::string depart(DayCycle& cycle, const Value& expected);

// The same, without condition and cargo.
Dict continue_preview(const DayCycle& cycle, Int id);
std::string drive_to_next(DayCycle& cycle, const Value& expected);

// For the other trips of freight.
Dict quote_to(const DayCycle& cycle, const std::string& site, Int bag,
              const std::string& vehicle);  // its entries from bag to available
std::string onward_error(const DayCycle& cycle, const std::string& site,
                         const Value& quote);  // what keeps somebody who is out already
void set_out(DayCycle& cycle, const Dict& trip, const Value& quote);
void begin_trip(DayCycle& cycle, Dict trip, const std::string& vehicle,
                const Way& way);  // he meets the road, or is there
void arrive(DayCycle& cycle);
Int encounter_seed(const GameState& state, Int source);  // every way has its own, also to the same camp

}  // namespace FreightTrade
