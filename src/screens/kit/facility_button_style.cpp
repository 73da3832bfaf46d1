#include "screens/kit/facility_button_style.h"

#include "screens/kit/skins.h"
#include "screens/kit/touch_drag_target.h"

namespace FacilityButtonStyle {

static const std::string DRESSED = "facility_button_style";  // the group of those with a plate
static const Skins::Tints TINTS{Color::WHITE, 0xfff0c9, 0xb6c0a6, {0.62f, 0.65f, 0.59f, 0.85f}};
static const Color TEXT = 0xf2e5bf, TEXT_DISABLED = 0xacb0a1;

struct Plate {
    const char* picture;
    Font font;
    Size least;
    Sides margins;
};

static const Plate& plate(Role role) {
    static const Plate PLATES[] = {{"skins/secondary", {16}, {44, 50}, {14, 9}},
                                   {"skins/primary", {16}, {44, 50}, {14, 9}},
                                   {"skins/close", {22}, {44, 44}, {9, 6}},
                                   {"skins/upgrade", {15}, {68, 44}, {9, 7}},
                                   {"skins/utility", {15, true}, {44, 44}, {9, 7}}};
    return PLATES[static_cast<std::size_t>(role)];
}

void apply(Button& button, Role role) {
    const Plate& wanted = plate(role);
    if (!button.belongs_to(DRESSED)) button.join(DRESSED);
    button.set_icon({});
    button.align = Align::center;
    Skins::dress(button, wanted.picture, wanted.margins, TINTS);
    button.style->font = wanted.font;
    button.style->least = wanted.least;
    button.style->color = button.style->color_hover = button.style->color_pressed = TEXT;
    button.style->color_disabled = TEXT_DISABLED;
}

// Those that open menus, are ticked or carry goods stay what they look like.
static bool takes_a_plate(const Button& button) {
    return button.style.kind() == &Theme::button && !button.style.has_own(&ButtonLook::normal) &&
           !button.caption().empty() && !dynamic_cast<const TouchDragTarget*>(&button);
}

void apply_tree(Node& parent) {
    for (const auto& child : parent.children()) {
        auto* button = dynamic_cast<Button*>(child.get());
        if (button && takes_a_plate(*button)) apply(*button);
        apply_tree(*child);
    }
}

void apply_header(Label& title, Row& bar) {
    bar.set_gap(8);
    title.wrap(1);
    title.align = title.align_down = Align::center;
    title.across = Fit::expand();
    title.down = Fit();
    title.set_least_size({0, 44});
    title.style->box = Skins::box("skins/nameplate", {12, 6});
    title.style->font = Font{18};
    title.style->color = 0xf0dfb5;
}

void reset(Button& button) {
    if (!button.belongs_to(DRESSED)) return;
    button.quit(DRESSED);
    button.style = {.least = button.style[&ButtonLook::least],
                    .least_touch = button.style[&ButtonLook::least_touch]};
}

}  // namespace FacilityButtonStyle
