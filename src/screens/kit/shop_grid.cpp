#include "screens/kit/shop_grid.h"

void ShopGrid::show_inventory(Cell dimensions, const std::vector<Value>& entries, Int selected_uid, Int day) {
    _dimensions = dimensions;
    _entries = entries;
    _selected_uid = selected_uid;
    _day = day;
    redraw();
}

float ShopGrid::edge() const {
    if (_dimensions.x <= 0 || _dimensions.y <= 0) return 0;
    Size cells = _dimensions * 1, room = size();
    return std::min(room.x / cells.x, room.y / cells.y);
}

Cell ShopGrid::cell_at(Point place) const {
    float edge = this->edge();
    if (edge <= 0) return GameState::NO_CELL;
    return {static_cast<Int>(std::floor(place.x / edge)), static_cast<Int>(std::floor(place.y / edge))};
}

bool ShopGrid::has_cell(Cell cell) const {
    return cell.x >= 0 && cell.y >= 0 && cell.x < _dimensions.x && cell.y < _dimensions.y;
}

Rect ShopGrid::area(Cell cell, Cell cells) const {
    float edge = this->edge();
    return {cell * edge, cells * edge};
}
