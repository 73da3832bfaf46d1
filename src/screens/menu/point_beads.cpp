#include "screens/menu/point_beads.h"

#include "rules/menu/opening_supplies.h"

static constexpr Color GOLDEN = 0xf6cf6a, GREEN = 0x86b553, SPENT = 0x3d4340;
static constexpr float GREATEST_STEP = 16, GREATEST_REACH = 5, ROW = 14;

PointBeads::PointBeads(const Value& selection, Int bonus) : _bonus(bonus) {
    touch = Touch::ignore;
    const Int left = OpeningSupplies::BUDGET + bonus - OpeningSupplies::cost(selection);
    _golden = OpeningSupplies::BUDGET;
    for (const auto& [id, count] : selection.dict())
        if (const SupplyOption& option = *OpeningSupplies::find_option(id); option.special)
            _golden -= option.cost;
    _golden = std::min(_golden, left);
    _green = left - _golden;
}

static void draw_row(Canvas& canvas, Rect room, Int all, Int left, Color color) {
    const float step = std::min(GREATEST_STEP, room.size.x / static_cast<float>(all));
    const float reach = std::min(GREATEST_REACH, step / 2);
    Point middle{room.left() + step / 2, room.center().y};
    for (Int at = 0; at < all; ++at, middle.x += step)
        canvas.polygon({middle - Point{0, reach}, middle + Point{reach, 0}, middle + Point{0, reach},
                        middle - Point{reach, 0}},
                       at < left ? color : SPENT);
}

void PointBeads::draw(Canvas& canvas) {
    const float rows = _bonus > 0 ? 2 : 1;
    Rect room{0, (size().y - rows * ROW) / 2, size().x, ROW};
    draw_row(canvas, room, OpeningSupplies::BUDGET, _golden, GOLDEN);
    room.position.y += ROW;
    if (_bonus > 0) draw_row(canvas, room, _bonus, _green, GREEN);
}
