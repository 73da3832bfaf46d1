// What every grid of things has in common: square cells from its top left corner, the things on them, and
// what the player taps.
#pragma once

#include <vector>

#include "base/value.h"
#include "engine/control.h"
#include "rules/items/game_state.h"

class ShopGrid : public Control {
public:
    using Control::Control;

    // The entries are item records, or records of the same form that only exist to be looked at; those have
    // negative uids.
    virtual void show_inventory(Cell dimensions, const std::vector<Value>& entries, Int selected_uid,
                                Int day = 1);
    Cell dimensions() const { return _dimensions; }
    const std::vector<Value>& entries() const { return _entries; }
    Int selected_uid() const { return _selected_uid; }
    Int current_day() const { return _day; }

    Signal<Cell> cell_selected;  // the player tapped it

    float edge() const;               // of a cell
    Cell cell_at(Point place) const;  // may lie outside the grid; GameState::NO_CELL while there are none
    bool has_cell(Cell cell) const;
    Rect area(Cell cell, Cell cells = {1, 1}) const;  // that so many cells take from there on

private:
    Cell _dimensions{6, 6};
    std::vector<Value> _entries;
    Int _selected_uid = 0, _day = 1;
};
