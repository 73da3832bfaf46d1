#include "screens/combat/combat_inventory_grid.h"

#include <algorithm>

#include "screens/art/palette.h"

static constexpr float RADIUS = 11;
static constexpr Color READY = 0xe2c58b, TAKING = 0xe08a3c;

void CombatInventoryGrid::mark(std::vector<Held> held) {
    if (held == _held) return;
    _held = std::move(held);
    redraw();
}

void CombatInventoryGrid::draw_above(Canvas& canvas) {
    IllustratedGrid::draw_above(canvas);
    for (const auto& [uid, hand, is_ready] : _held) {
        const auto item =
            std::ranges::find_if(entries(), [&](const Value& entry) { return entry["uid"] == uid; });
        if (item == entries().end()) continue;
        const Point center = area(cell_of(*item)).position + Point{RADIUS + 2, RADIUS + 2};
        canvas.disc(center, RADIUS, is_ready ? READY : TAKING);
        canvas.text_line(hand, center + Point{0, 5}, Font{15}, Palette::SHADE, Align::center);
    }
}
