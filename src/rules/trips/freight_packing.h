// Loading at home for a trip: goods from the shop into the bag or a vehicle, and back again; and mending the
// truck. Plans are what the player sees while he drags, and the steps want them back.
//
//     Dict plan = FreightTrade::pack_preview(state, call, uid, cell, {.inventory = cargo, .bag = bag,
//     .vehicle = id}); std::string refusal = explore_action(cycle, store, "freight_pack_at", plan);
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;
class GameState;

namespace FreightTrade {

// What is packed, and with what he will go. Without an inventory it is the freight truck.
struct Load {
    std::string inventory;
    Int bag = 0;
    std::string vehicle;
};
// {uid, id, cell, item, revision, error}, and {target, bag, vehicle} of a load that names an inventory. The
// id is that of the call that it is packed for, or 0.
Dict pack_preview(const GameState& state, Int id, Int uid, Cell cell, const Load& load = {});
// {uid, item, revision, inventory, cell, error}, and {bag, vehicle} where a vehicle is named.
Dict unpack_preview(const GameState& state, Int uid, Int bag = 0, const std::string& vehicle = "");
std::string pack_at(DayCycle& cycle, const Value& plan);
std::string unpack_one(DayCycle& cycle, const Value& plan);

// A whole stack {uid} into the freight truck, wherever it finds room; and all of it back.
std::string pack(DayCycle& cycle, const Value& stack);
std::string unload(DayCycle& cycle, const Value& nothing = {});

inline constexpr Int REPAIR_STEP = 10,
                     CASH_A_STEP = 20;     // of its condition for one piece of scrap and so much money
Int repair_steps(const GameState& state);  // that it needs now
std::string repair(DayCycle& cycle, const Value& nothing = {});

}  // namespace FreightTrade
