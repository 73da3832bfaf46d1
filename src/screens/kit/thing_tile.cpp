/*
 * Puts pictures on dark cells, alone or with a wrapped label beside them, and before the captions
 * of buttons.
 */
#include "screens/kit/thing_tile.h"

#include "engine/picture_view.h"

static constexpr Size ICON{37, 37};

Panel& ThingTile::cell(Control& parent, const Picture& picture, Size room) {
    auto& cell = parent.add<Panel>(Box::flat(0x1d1812, 0x5c4d36, 1, 3, 3));
    cell.touch = Touch::ignore;
    cell.add<PictureView>(picture, room);
    return cell;
}

Label& ThingTile::add(Control& parent, const Picture& picture, const std::string& text) {
    auto& row = parent.add<Row>(6.f);
    row.across = Fit::expand();
    cell(row, picture, ICON).down = Fit::center();
    auto& label = row.add<Label>(text, Font{15});
    label.wrap();
    label.even_lines = true;
    label.fill_row();
    return label;
}

void ThingTile::set_icon(Button& button, const Picture& picture, Size room) {
    const Size size = picture.size();
    // Turns both limits into one width, at the picture's own shape: 40 by 80 in a room of 32 by 32
    // gives min(32, 32 * 40 / 80) = 16.
    button.set_icon(picture, std::min(room.x, room.y * size.x / size.y));
}
