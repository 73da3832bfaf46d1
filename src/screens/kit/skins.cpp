#include "screens/kit/skins.h"

#include "engine/picture.h"

static constexpr float LIP = 4;  // at the foot of a button's plate: captions stand in the middle above it

// The drawing itself says how much of it the corners take.
static Sides corners(const std::string& key) {
    std::vector<float> sides = Pictures::numbers(key, "sides");
    if (sides.size() != 4) return {};
    return {sides[0], sides[1], sides[2], sides[3]};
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
    ButtonLook& look = *button.style;
    look.normal = box(key, margins, tints.normal);
    look.hover = box(key, margins, tints.hover);
    look.pressed = box(key, margins, tints.pressed);
    look.disabled = box(key, margins, tints.disabled);
    look.focus = Box::empty();
}

void Skins::undress(Button& button) {
    const Box none = Box::empty();
    button.style = {.normal = none, .hover = none, .pressed = none, .disabled = none, .focus = none};
}
