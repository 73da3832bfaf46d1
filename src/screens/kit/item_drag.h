// What it means to drop a thing on a cell: it is put there, into the container that lies there, joins a
// stack, or works on what it is dropped on as a tool.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

struct DragPlan {
    std::string error;  // why not, for the player; or ""
    std::string inventory;
    Cell cell;      // of the thing's top left corner, or of the new plant
    Int merge = 0;  // the stack that it joins

    enum class Action { put, pit_take, butcher, cut_meat, reap, plant } action = Action::put;
    Int target = 0;  // the pit, animal, meat or crop that it works on
};

namespace ItemDrag {

// What a grid hands over: {type: "shop_item", uid, source, grab}, the inventory that the thing lay in and the
// cell by which it is held, counted from its corner.
bool is_item(const Value& payload);

DragPlan plan(const GameState& state, const Value& payload, const std::string& inventory, Cell cell);
std::string commit(GameState& state, const Value& payload, const std::string& inventory, Cell cell);

}  // namespace ItemDrag
