#include "screens/kit/shop_menu_style.h"

#include "screens/kit/field_ui_style.h"

static constexpr float GAP = 6;

Column& ShopMenuStyle::card(Control& parent, float inner_margin) {
    auto& panel = parent.add<Panel>(FieldUiStyle::panel(inner_margin));
    panel.across = Fit::expand();
    return panel.add<Column>(GAP);
}

void ShopMenuStyle::action(Button& button, bool primary) {
    FieldUiStyle::button(button, primary);
    button.style->color = button.style->color_pressed = PAPER;
    button.style->color_hover = 0xfff1cb;
    button.style->color_disabled = 0x9b9e8f;
}
