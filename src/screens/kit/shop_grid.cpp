#include "screens/kit/shop_grid.h"

void ShopGrid::show_inventory(Cell dimensions, const std::vector<Value>& entries, Int selected_uid, Int day) {
    _dimensions = dimensions;
    _entries = entries;
    _selected_uid = selected_uid;
    _day = day;
    redraw();
}

static Size in_units(Cell cells, float edge) {
    return Size{static_cast<float>(cells.x), static_cast<float>(cells.y)} * edge;
}

float ShopGrid::edge() const {
    if (_dimensions.x <= 0 || _dimensions.y <= 0) return 0;
    Size cells = in_units(_dimensions, 1), room = size();
    return std::min(room.x / cells.x, room.y / cells.y);
}

Cell ShopGrid::cell_at(Point place) const {
    float edge = this->edge();
    if (edge <= 0) return NO_CELL;
    return {static_cast<Int>(std::floor(place.x / edge)), static_cast<Int>(std::floor(place.y / edge))};
}

bool ShopGrid::has_cell(Cell cell) const {
    return cell.x >= 0 && cell.y >= 0 && cell.x < _dimensions.x && cell.y < _dimensions.y;
}

Rect ShopGrid::area(Cell cell, Cell cells) const {
    float edge = this->edge();
    return {in_units(cell, edge), in_units(cells, edge)};
}
