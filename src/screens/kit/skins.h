// Panels and buttons made of the drawings in art/pictures/skins, whose corners keep their size.
#pragma once

#include "engine/button.h"

namespace Skins {

Box box(const std::string& key, Sides margins = {}, Color tint = Color::WHITE);  // "skins/paper"
Box floating(Box box);  // the same with a shadow, for what lies above a page

// One drawing serves all states of a button, tinted.
struct Tints {
    Color normal, hover, pressed, disabled;
};
void dress(Button& button, const std::string& key, Sides margins, const Tints& tints);
void undress(Button& button);  // nothing is seen but what it shows or says

}  // namespace Skins
