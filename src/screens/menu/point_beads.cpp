#include "screens/menu/point_beads.h"

#include "rules/menu/opening_supplies.h"

static constexpr Color GOLDEN = 0xf6cf6a, GREEN = 0x86b553, SPENT = 0x3d4340;
static constexpr float STEP = 13, REACH = 5;  // two rows hold the most that there can be

PointBeads::PointBeads(const Value& selection, Int bonus) : _all(OpeningSupplies::BUDGET + bonus) {
    touch = Touch::ignore;
    const Int left = _all - OpeningSupplies::cost(selection);
    _golden = OpeningSupplies::BUDGET;
    for (const auto& [id, count] : selection.dict())
        if (const SupplyOption& option = *OpeningSupplies::find_option(id); option.special)
            _golden -= option.cost;
    _golden = std::min(_golden, left);
    _green = left - _golden;
}

void PointBeads::draw(Canvas& canvas) {
    const Int in_a_row = std::max<Int>(1, static_cast<Int>(size().x / STEP));
    const Int rows = (_all + in_a_row - 1) / in_a_row;
    const float top = (size().y - static_cast<float>(rows) * STEP) / 2;
    for (Int at = 0; at < _all; ++at) {
        const bool is_golden = at < OpeningSupplies::BUDGET;
        const bool is_left = is_golden ? at < _golden : at - OpeningSupplies::BUDGET < _green;
        const Point middle = Point{STEP / 2, top + STEP / 2} + Cell(at % in_a_row, at / in_a_row) * STEP;
        canvas.polygon({middle - Point{0, REACH}, middle + Point{REACH, 0}, middle + Point{0, REACH},
                        middle - Point{REACH, 0}},
                       !is_left    ? SPENT
                       : is_golden ? GOLDEN
                                   : GREEN);
    }
}
