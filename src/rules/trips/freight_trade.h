// Freight: camps call by radio for goods, and pay half as much again as they are worth, or more. A call is
// heard for two days. The player loads his bag and his vehicle in the morning, drives out, sells, and drives
// on or home.
//
// All of it lies in the shop's record "freight": {version, revision, next_id, radio_day: of the last call,
// search_day, lost_day: of the last defeat, journey_count, demands: the calls, trip: the one under way,
// condition: of the truck, last_result, supplies}. Its revision rises with every step, and quotes bear it:
// what the player saw before counts no more.
//
// What a camp buys is told by freight_sale.h, packing and setting out by freight_packing.h and
// freight_departure.h, the road by freight_drive.h and road_fight.h.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"

class DayCycle;
class GameState;

namespace FreightTrade {

// How dangerous the way to a camp is, and what it pays.
struct Level {
    const char *name, *risk;
    double multiplier;
    Int budget;
    Int attacks;                                 // on the road, of a hundred ways
    Int lifetime, old_lifetime, first_lifetime;  // of a call, in days: today's, and those of earlier forms
};
const Level& level_of(const Value& call);  // or of a supplier

Dict data(const GameState& state);  // empty without a record
Edit edit_data(GameState& state);
Value trip(const GameState& state);      // the one under way, or empty
bool available(const GameState& state);  // he has a radio, or the freight truck, which has one
bool active(const GameState& state);     // he is out with freight
bool is_at(const GameState& state,
           std::string_view status);     // "driving", "battle" or, where he trades, "trade"
bool is_purchase(const Value& trip);     // to a wholesaler, and not to a camp
std::string site_of(const Value& trip);  // where it leads: "freight_2", "supply_orchard"
void ensure(GameState& state);           // the record, with a first call
void raise_revision(GameState& state);
void end_trip(GameState& state);  // he goes elsewhere, and what he carries stays with him

inline constexpr Int RADIO_PRICE = 800;
Dict radio_preview(const GameState& state);  // {day, cash, record, price, error}
std::string buy_radio(GameState& state, const Value& expected);

// Calls. One comes every third day, and one more for an hour's search.
inline constexpr Int SEARCH_MINUTES = 30, SEARCH_STAMINA = 8;
void discover(GameState& state, Int level = -1);  // as it is drawn, unless it is given
Lines morning(GameState& state);
std::string search_refusal(const DayCycle& cycle);  // why he can't search now, or ""
std::string search_warning(const DayCycle& cycle);  // that, or what it would take from his day
std::string search_radio(DayCycle& cycle, const Value& nothing = {});
Value demand(const GameState& state, Int id);  // empty when it has gone
Int budget_left(const Value& call);
bool demand_open(const Value& call, Int day);

// For the player: "食物 9/9份 · 饮用水 13/13份", "1.5倍".
std::string demand_label(const Value& call);
std::string multiplier_label(const Value& call);

void migrate_quotes(GameState& state);
std::string validation_error(const Value& record, Int day, const Value& items, const Value& shop);

}  // namespace FreightTrade
