// Buttons that a finger hits and texts that can be read, however small the window shows the page. Called
// again whenever the page is filled or fitted into the window.
#pragma once

#include "engine/button.h"

namespace MobileReadability {

// Buttons with a caption, and texts. Fonts follow the window's size; a button once made larger stays so.
void apply(Control& page);

// For all that a window shows, now and later: its buttons, and its texts too where there are many.
enum class Grow { buttons, texts_too };
void apply(Theme& theme, const Control& window, Grow what);

void touch_target(Button& button);   // only its size, which follows the window's
void touch_controls(Control& page);  // of every button there

}  // namespace MobileReadability
