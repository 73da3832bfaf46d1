#include "screens/kit/mobile_readability.h"

#include "engine/label.h"
#include "engine/scene.h"

static constexpr float TOUCH = 44, CAPTION = 16, TEXT = 14;  // on the screen, in its own measure

// Twice as large at most: a tiny window should still show something.
static float on_screen(const Control& control, float size) {
    float scale = control.window_transform().scale().x * Scene::get().unit_points();
    return std::ceil(size / std::clamp(scale, 0.5f, 1.f));
}

template <class Do>
static void for_each_control(Node& node, const Do& work) {
    if (Control* control = node.as_control()) work(*control);
    for (const auto& child : node.children()) for_each_control(*child, work);
}

void MobileReadability::apply(Control& page) {
    for_each_control(page, [](Control& control) {
        if (auto* label = dynamic_cast<Label*>(&control)) {
            label->style->least_font = on_screen(control, TEXT);
        } else if (auto* button = dynamic_cast<Button*>(&control); button && !button->caption().empty()) {
            float before = button->style[&ButtonLook::least_touch];
            button->style->least_touch = std::max(before, on_screen(control, TOUCH));
            button->style->least_font = on_screen(control, CAPTION);
        }
    });
}

void MobileReadability::apply(Theme& theme, const Control& window, Grow what) {
    for (ButtonLook* look : {&theme.button, &theme.drop_down, &theme.choice}) {
        look->least_touch = on_screen(window, TOUCH);
        if (what == Grow::texts_too) look->least_font = on_screen(window, CAPTION);
    }
    if (what == Grow::texts_too) theme.label.least_font = on_screen(window, TEXT);
}

void MobileReadability::touch_target(Button& button) { button.style->least_touch = on_screen(button, TOUCH); }

void MobileReadability::touch_controls(Control& page) {
    for_each_control(page, [](Control& control) {
        if (auto* button = dynamic_cast<Button*>(&control)) touch_target(*button);
    });
}
