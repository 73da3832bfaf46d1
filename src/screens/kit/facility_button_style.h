// Plates for the buttons and titles in the windows of the shop's facilities. What a button does decides its
// plate, and whoever makes the button says so:
//
//     FacilityButtonStyle::apply(close, Role::close);
//     FacilityButtonStyle::apply(feed, Role::primary);
//     FacilityButtonStyle::apply_tree(content);   // all others
#pragma once

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"

namespace FacilityButtonStyle {

enum class Role {
    secondary,
    primary,  // what the window is for: to feed, and whatever confirms
    close,    // "×"
    upgrade,  // "升级"
    leaf,     // "‹" and "›"
};

void apply(Button& button, Role role = Role::secondary);
void apply_tree(Node& parent);  // every captioned button below that has no face of its own
void apply_header(Label& title, Row& bar);
void reset(Button& button);  // the plate comes off; the room that the button took stays

}  // namespace FacilityButtonStyle
