#include "engine/canvas.h"

Box Box::flat(Color fill, Color border, float width, float corner, Sides margins) {
    Box box;
    box.fill = fill;
    box.border = border;
    box.border_width = width;
    box.corners.fill(corner);
    box.margins = margins;
    return box;
}

Box Box::empty(Sides margins) {
    Box box;
    box.margins = margins;
    return box;
}

Box Box::textured(Picture picture, Sides picture_sides, Sides margins) {
    Box box;
    box.picture = std::move(picture);
    box.picture_sides = picture_sides;
    box.margins = margins;
    return box;
}
