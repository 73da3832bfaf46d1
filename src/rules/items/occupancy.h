// Which cells of one grid are taken, and by whom. Plans of many placements mark each one here and never touch
// the items themselves.
#pragma once

#include <vector>

#include "base/value.h"

class Occupancy {
public:
    static constexpr Int FREE = 0, CONTESTED = -1;  // two items claim the cell: it blocks both

    Occupancy() = default;
    explicit Occupancy(Cell size);

    // What an item covers, but for the parts that stick out of the grid.
    void mark(const Value& item);
    void mark(Int uid, Cell at, Cell size);

    bool blocks(Int uid, Cell at, Cell size) const;  // some cell there belongs to another item
    bool blocks(Int uid, Cell at) const { return blocks(uid, at, Cell(1, 1)); }

private:
    Int _columns = 0, _rows = 0;
    std::vector<Int> _owners;
};
