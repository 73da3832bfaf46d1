#include "screens/kit/field_ui_style.h"

#include "screens/kit/skins.h"

static const Skins::Tints TINTS{Color::WHITE, 0xffe8bf, 0xb6a488, {0.55f, 0.55f, 0.5f, 0.9f}};

Box FieldUiStyle::panel(float inner_margin) { return Skins::box("skins/card", inner_margin); }

void FieldUiStyle::button(Button& button, bool primary) {
    Skins::dress(button, primary ? "skins/primary" : "skins/secondary", 8, TINTS);
}

void FieldUiStyle::action(Button& button, const ActionLook& look) {
    FieldUiStyle::button(button, look.primary);
    button.style->font = Font{look.font};
    button.set_least_size({0, look.height});
    button.across = Fit::expand();
}
