// What a factory will do tonight, and whether it pays. Nothing here changes the world.
#pragma once

#include "rules/industry/industrial_park.h"

// Tonight, played through on a copy.
struct ProductionPreview {
    std::string error;                // why it makes less than it should, or ""
    Int count = 0;                    // batches; of the scrap station: workers who go out
    Int output_units = 0;             // of the product
    Int overflow_units = 0;           // of these, what goes to the shop in parcels
    Staffing staffing;                // who is paid for it, and at how many machines
    Int base_pay = 0, piece_pay = 0;  // for these workers, and for the batches
    Dict inputs_available;            // what lies there now
    Dict inputs_before_production;    // and when its turn comes: others have made and used some
    Int wage() const { return base_pay + piece_pay; }
};

// A day at a number of batches, at the usual prices.
struct EconomyPreview {
    Int equipment = 0, active_equipment = 0, employees = 0;
    Int batches = 0, units = 0, unit_price = 0;
    double material = 0;
    Int wage = 0, maintenance = 0;
    double cost = 0, revenue = 0, profit = 0;
    Int investment = 0, payback_days = 0;  // 0: never
    Int break_even_units = 0;
};

struct RentCashflow {
    double daily_factory_profit = 0;
    Int payback_days = 0;  // within half a year; 0: not then
    double operating_net_28 = 0, operating_net_56 = 0;
    double late_daily_after_rent = 0;
};

namespace IndustrialPark {

ProductionPreview production_preview(const GameState& state, const std::string& id);
Int input_available(const GameState& state, const std::string& input);  // units, or grams of "meat"
Int cost_of_tonight(GameState state, Int cash);  // of all of them, for an owner with that much cash

// Below 0: all it can, with the machines it has.
EconomyPreview economy_preview(const GameState& state, const std::string& id, Int batches = -1,
                               Int equipment = -1);
// The same over the weeks, with the shop's rent to be paid. Not all that is made is also sold.
RentCashflow rent_cashflow(const GameState& state, const std::string& id, double sell_through = 1);

}  // namespace IndustrialPark
