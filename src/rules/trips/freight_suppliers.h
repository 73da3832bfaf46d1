// The wholesalers, who sell one thing each, a tenth below its worth, to whoever comes with the freight truck.
// Every day they get some more of it. What they have lies in the freight record's "supplies": {version,
// last_day, stocks}.
#pragma once

#include <span>
#include <string>

#include "base/value.h"

class DayCycle;
class GameState;

namespace FreightSuppliers {

struct Supplier {
    std::string_view id, name;
    std::string_view saved_name;  // by which a trip to him is known; a merchant bears the same
    std::string_view kind;
    Int daily, cap;         // units
    Int level;              // of danger on the way there, as of one to a camp
    Int fuel, minutes;      // of old trips from home; saves name them
    std::string_view near;  // a place that the player knows
    Point aside;
};
extern const std::span<const Supplier> DEFINITIONS;
const Supplier* find(const std::string& id);  // null: there is no such one
Point site(const Supplier& supplier);
std::string site_id(const std::string& id);  // "supply_orchard"
Value as_call(const Supplier& supplier);     // {name, level, minutes, fuel}, as trips have it

Dict properties(const std::string& id, Int day);  // the state of what is bought that day
Int price(const std::string& id, Int day);
Int stock(const GameState& state, const std::string& id);

void ensure(GameState& state);
void morning(GameState& state);
std::string validation_error(const Value& record, Int day);

// Going there with the truck: {supplier, bag, vehicle, day, minute, revision, origin: a site, way, available:
// fuel, stock, error}.
Dict depart_preview(const DayCycle& cycle, const std::string& id, Int bag);
std::string depart(DayCycle& cycle, const Value& expected);

// Buying, straight into the truck: {supplier, amount, cell: of the first unit, day, cash, revision, stock,
// cargo, placements: where each unit will lie, unit, total, error}.
inline const Cell ANYWHERE{-1, -1};
Dict buy_preview(const DayCycle& cycle, const std::string& id, Int amount, Cell cell = ANYWHERE);
std::string buy(DayCycle& cycle, const Value& expected);

}  // namespace FreightSuppliers
