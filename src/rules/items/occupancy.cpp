#include "rules/items/occupancy.h"

#include <algorithm>

#include "rules/items/item_catalog.h"

static constexpr Int MOST_CELLS_A_SIDE = 64;  // a damaged save may name any size

Occupancy::Occupancy(Cell size)
    : _columns(std::clamp<Int>(size.x, 0, MOST_CELLS_A_SIDE)),
      _rows(std::clamp<Int>(size.y, 0, MOST_CELLS_A_SIDE)),
      _owners(static_cast<std::size_t>(_columns * _rows), FREE) {}

void Occupancy::mark(const Value& item) {
    mark(item["uid"].whole(), Cell(item["x"].whole(), item["y"].whole()), ItemCatalog::item_footprint(item));
}

void Occupancy::mark(Int uid, Cell at, Cell size) {
    for (Int y = std::max<Int>(at.y, 0); y < std::min<Int>(Int{at.y} + size.y, _rows); ++y) {
        for (Int x = std::max<Int>(at.x, 0); x < std::min<Int>(Int{at.x} + size.x, _columns); ++x) {
            Int& owner = _owners[static_cast<std::size_t>(y * _columns + x)];
            owner = owner == FREE || owner == uid ? uid : CONTESTED;
        }
    }
}

bool Occupancy::blocks(Int uid, Cell at, Cell size) const {
    for (Int y = std::max<Int>(at.y, 0); y < std::min<Int>(Int{at.y} + size.y, _rows); ++y) {
        for (Int x = std::max<Int>(at.x, 0); x < std::min<Int>(Int{at.x} + size.x, _columns); ++x) {
            Int owner = _owners[static_cast<std::size_t>(y * _columns + x)];
            if (owner != FREE && owner != uid) return true;
        }
    }
    return false;
}
