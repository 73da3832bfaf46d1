// What it means to drop a thing on a cell: it comes to lie there or in the container that it meets, it joins
// a stack, or it works on what it meets as a tool.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

struct DragPlan {
    std::string error;         // why not, or ""
    bool tells_error = false;  // the player hears it when he drops the thing all the same

    std::string inventory;
    Cell cell;      // of the thing's top left corner, or of the new plant
    Int merge = 0;  // the stack that it joins

    enum class Action { none, pit_take, butcher, cut_meat, reap, plant, fill } action = Action::none;
    Int target = 0;           // the pit, animal, meat, crop or trough that it works on
    const char* device = "";  // of the trough that is filled
};

namespace ItemDrag {

inline constexpr const char* NOT_TAKEN = "没有放下，物品仍在原位。";

// The payload is {type: "shop_item", uid, source}, with the inventory that the thing was taken from.
DragPlan plan(const GameState& state, const Value& payload, const std::string& inventory, Cell cell);
std::string commit(GameState& state, const Value& payload, const std::string& inventory, Cell cell);

}  // namespace ItemDrag
