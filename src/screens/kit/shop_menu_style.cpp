#include "screens/kit/shop_menu_style.h"

#include "engine/label.h"
#include "screens/kit/field_ui_style.h"
#include "screens/kit/touch_action_button.h"

static constexpr float GAP = 6;

Column& ShopMenuStyle::card(Control& parent, float inner_margin) {
    auto& panel = parent.add<Panel>(FieldUiStyle::panel(inner_margin));
    panel.across = Fit::expand();
    return panel.add<Column>(GAP);
}

Label& ShopMenuStyle::add_line(Control& parent, const std::string& text, Color color) {
    auto& line = parent.add<Label>(text, Font{16});
    line.wrap();
    line.style->color = color;
    return line;
}

void ShopMenuStyle::action(Button& button, bool primary) {
    FieldUiStyle::button(button, primary);
    button.style->color = button.style->color_pressed = PAPER;
    button.style->color_hover = 0xfff1cb;
    button.style->color_disabled = 0x9b9e8f;
}

TouchActionButton& ShopMenuStyle::add_action(Control& row, const std::string& caption,
                                             const std::string& name, std::function<void()> pressed,
                                             bool primary) {
    auto& button = row.add<TouchActionButton>(caption, name, std::move(pressed));
    button.style->least = Size{0, 44};
    action(button, primary);
    button.across = Fit::expand();
    return button;
}
