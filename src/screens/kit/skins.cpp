#include "screens/kit/skins.h"

#include <cstdio>

#include "engine/picture.h"

static constexpr float LIP = 4;  // at the foot of a button's plate: captions stand in the middle above it

// The drawing itself says how much of it the corners take.
static Sides corners(const std::string& key) {
    Sides sides;
    std::string remarks = Pictures::remarks(key);
    std::size_t at = remarks.find("sides=");
    if (at != std::string::npos)
        std::sscanf(remarks.c_str() + at, "sides=%f,%f,%f,%f", &sides.left, &sides.top, &sides.right,
                    &sides.bottom);
    return sides;
}

Box Skins::box(const std::string& key, Sides margins, Color tint) {
    Box box = Box::textured(Pictures::get(key), corners(key), margins);
    box.tint = tint;
    return box;
}

Box Skins::floating(Box box) {
    box.corners.fill(2);
    box.shadow = Color::BLACK.faded(0.5f);
    box.shadow_size = 10;
    box.shadow_offset = {0, 3};
    return box;
}

void Skins::dress(Button& button, const std::string& key, Sides margins, const Tints& tints) {
    margins.top -= LIP / 2;
    margins.bottom += LIP / 2;
    ButtonLook& look = *button.style.operator->();
    look.normal = box(key, margins, tints.normal);
    look.hover = box(key, margins, tints.hover);
    look.pressed = box(key, margins, tints.pressed);
    look.disabled = box(key, margins, tints.disabled);
    look.focus = Box::empty();
}
