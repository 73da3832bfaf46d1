/*
 * Keeps the uid of the owner for each cell of a grid, row by row. Marking and releasing cut a
 * rectangle to the grid first, so damaged positions can't reach beyond the array. Callers ask
 * contains for the border and blocks for other items; neither replaces the other.
 */
#include "rules/items/occupancy.h"

#include <algorithm>

#include "rules/items/item_catalog.h"

static constexpr Int LARGEST_GRID = 64;  // cells a side; a damaged save may name any size

Cell cell_of(const Value& item) { return {item["x"].whole(), item["y"].whole()}; }

// _size is declared before _owners and so is already clamped when the array's length is worked out
// from it.
Occupancy::Occupancy(Cell size)
    : _size(std::clamp<Int>(size.x, 0, LARGEST_GRID), std::clamp<Int>(size.y, 0, LARGEST_GRID)),
      _owners(static_cast<std::size_t>(_size.x * _size.y), FREE) {}

// Right and bottom are exclusive. A width of 3 at x = -1 leaves columns 0 and 1; a rectangle
// wholly outside leaves none.
Occupancy::Cells Occupancy::_inside(Cell at, Cell size) const {
    return {std::max<Int>(at.x, 0), std::max<Int>(at.y, 0), std::min<Int>(Int{at.x} + size.x, _size.x),
            std::min<Int>(Int{at.y} + size.y, _size.y)};
}

void Occupancy::mark(const Value& item) {
    mark(item["uid"].whole(), cell_of(item), ItemCatalog::item_footprint(item));
}

void Occupancy::mark(Int uid, Cell at, Cell size) {
    const Cells cells = _inside(at, size);
    for (Int y = cells.top; y < cells.bottom; ++y) {
        for (Int x = cells.left; x < cells.right; ++x) {
            Int& owner = _owner(x, y);
            // CONTESTED matches no item's uid, so releasing either claimant leaves the cell
            // blocked.
            owner = owner == FREE || owner == uid ? uid : CONTESTED;
        }
    }
}

void Occupancy::release(Int uid, Cell at, Cell size) {
    const Cells cells = _inside(at, size);
    for (Int y = cells.top; y < cells.bottom; ++y) {
        for (Int x = cells.left; x < cells.right; ++x) {
            if (_owner(x, y) == uid) _owner(x, y) = FREE;
        }
    }
}

Int Occupancy::owner(Cell cell) const {
    return contains(cell, {1, 1}) ? std::max(_owner(cell.x, cell.y), FREE) : FREE;
}

bool Occupancy::contains(Cell at, Cell size) const {
    // Subtracted, not added: a damaged save may name a cell at the end of all numbers.
    return at.x >= 0 && at.y >= 0 && at.x <= Int{_size.x} - size.x && at.y <= Int{_size.y} - size.y;
}

bool Occupancy::blocks(Int uid, Cell at, Cell size) const {
    const Cells cells = _inside(at, size);
    for (Int y = cells.top; y < cells.bottom; ++y) {
        for (Int x = cells.left; x < cells.right; ++x) {
            if (_owner(x, y) != FREE && _owner(x, y) != uid) return true;
        }
    }
    return false;
}

Int Occupancy::free_cells() const { return std::ranges::count(_owners, FREE); }

// A grid without cells counts as full.
bool Occupancy::is_full() const { return std::ranges::find(_owners, FREE) == _owners.end(); }
