// The panels and buttons of everything away from the counter: expeditions, battles, the hunt, the phone.
#pragma once

#include <concepts>
#include <functional>
#include <string>

#include "screens/kit/touch_action_button.h"

namespace FieldUiStyle {

Box panel(float inner_margin = 10);
void button(Button& button, bool primary = false);  // its face; captions stay as they are

// A button that shares its row with others evenly.
struct ActionLook {
    bool primary = false;
    float font = 16, height = 48;
};
void action(Button& button, const ActionLook& look);
template <std::derived_from<Button> Kind = TouchActionButton>
Kind& add_action(Control& row, std::string caption, std::string name, std::function<void()> pressed,
                 const ActionLook& look = {}) {
    auto& button = row.add<Kind>(std::move(caption), std::move(name));
    action(button, look);
    button.on_later(button.pressed, std::move(pressed));  // the page that it stands on may go with it
    return button;
}

}  // namespace FieldUiStyle
