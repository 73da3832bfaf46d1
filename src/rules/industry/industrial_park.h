// The industrial park outside the town: factories that work by night, one warehouse that feeds them and takes
// what they make, and parcels that are a night on the way between it, the shop and the suppliers.
//
// It lies in the shop's record as "industry". What the player decides there is in park_actions.h, what a
// night will bring in factory_plans.h.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;

// A row of content/factories.tsv, which tells what its columns mean.
struct FactoryKind {
    std::string id, name, group, unit, product, hint;
    Int capacity = 0, output = 0, wage = 0, maintenance = 0, price = 0;
    Dict inputs;         // kind to units, "meat" to grams
    std::string source;  // where the product comes from when nothing is put in

    bool exists() const { return !id.empty(); }
    bool is_scrap_station() const { return id == "scrap_station"; }
};

// What a number of batches takes: machines, and workers for three machines each.
struct Staffing {
    Int machines = 0, workers = 0;
};

// A factory as it stands there; one that isn't built as it would be with its first machine.
struct FactoryInfo {
    const FactoryKind& kind;
    bool owned = false, running = false, auto_home_delivery = false;
    Int equipment = 1;        // machines
    Int target = 0;           // batches wanted a night; of the scrap station: workers who go out
    Int last_count = 0;       // made in the last night
    Int last_day = 0;         // 0: it has never worked
    Int capacity = 0;         // the most batches of all its machines; the kind's own is that of one
    Int maintenance = 0;      // of all its machines
    Int equipment_price = 0;  // of one more
    Int employee_wage = 0;    // what each worker gets for a night, without what he gets for a batch
    Staffing staffing;        // for the target; nobody while it stands still

    Int units(Int batches) const { return batches * kind.output; }
};

namespace IndustrialPark {

inline const std::string WAREHOUSE = "factory_warehouse";  // its inventory
inline constexpr Int PRICE = 6000;                         // with the cannery
inline constexpr Int EMPLOYEE_BASE_WAGE = 100;             // without a perk
inline constexpr Int MACHINES_PER_WORKER = 3;
inline constexpr Int MAX_EQUIPMENT = 12;

// The kinds, in the order in which they work by night. An unknown one gives a blank row.
const std::vector<FactoryKind>& kinds();
const FactoryKind& kind(const std::string& id);
Staffing staffing(Int batches, Int per_machine);
bool makes(const FactoryKind& factory, const std::string& input);  // whether it supplies such an input

bool own(const GameState& state);
const Value& data(const GameState& state);  // the record; nothing without a park
Edit edit_data(GameState& state);
FactoryInfo factory_info(const GameState& state, const std::string& id);
Int debt(const GameState& state);              // upkeep that couldn't be paid: it is due with tonight's
std::string with_debt(Int sum, Int old_debt);  // such a sum, for the player: "179（含旧欠20）"

// The warehouse.
Cell warehouse_size(Int level);
Cell capacity(const GameState& state);
bool transferable(const Value& item);                   // whether it may lie in the park, or on the way there
std::vector<Int> home_sources(const GameState& state);  // what could be sent there from the shop

// The kinds that can be ordered, and what one of them costs; 0 for any other.
const std::vector<std::string>& catalog();
Int get_order_price(const std::string& kind);

// What happens by itself.
void ensure(GameState& state,
            bool starter = false);  // founds it, if it isn't there; a starter gets some meat
void migrate_balance(GameState& state);
Int migrate_stock(GameState& state);  // the older factory's spare meat comes here; how many pieces did
MorningNews settle(GameState& state, Int day);

// The save: the first thing wrong with the record, with what lies there, and with one of its inventories.
std::string validation_error(const Value& record, Int day, const Value& items, const Value& inventories);
std::string goods_error(const Value& record, const Value& items);
std::string inventory_error(const std::string& id, const Value& inventory, const Value& record);

}  // namespace IndustrialPark
