// Which cells of one grid are taken, and by whom. Plans of many placements mark each one here and never touch
// the items themselves.
#pragma once

#include <vector>

#include "base/value.h"

Cell cell_of(const Value& item);  // where its upper left corner lies

class Occupancy {
public:
    Occupancy() = default;
    explicit Occupancy(Cell size);  // all free
    Cell size() const { return _size; }

    // What an item covers, but for the parts that stick out of the grid. A cell that two items claim blocks
    // both from then on.
    void mark(const Value& item);
    void mark(Int uid, Cell at, Cell size);
    void release(Int uid, Cell at, Cell size);

    Int owner(Cell cell) const;  // 0 when it is free, or claimed by two
    bool contains(Cell at, Cell size) const;
    bool blocks(Int uid, Cell at, Cell size) const;  // some cell there belongs to another item
    Int free_cells() const;
    bool is_full() const;

private:
    static constexpr Int FREE = 0, CONTESTED = -1;
    struct Cells {
        Int left, top, right, bottom;
    };
    Cells _inside(Cell at, Cell size) const;
    Int& _owner(Int x, Int y) { return _owners[static_cast<std::size_t>(y * _size.x + x)]; }
    Int _owner(Int x, Int y) const { return _owners[static_cast<std::size_t>(y * _size.x + x)]; }

    Cell _size;
    std::vector<Int> _owners;
};
