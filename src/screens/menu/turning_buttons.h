// Below a list in the menu: the buttons that turn to its other pages, and between them where the player is.
#pragma once

#include <functional>

#include "screens/kit/page_turner.h"

class Control;

struct TurningButton {
    const char *caption, *name;
};

// `show` draws the list anew, on the page to which it was turned.
void add_turning_buttons(Control& parent, const PageTurner& turner, const TurningButton& back,
                         const TurningButton& on, const std::function<void(const PageTurner&)>& show);
