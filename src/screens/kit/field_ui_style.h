// The panels and buttons of everything away from the counter: expeditions, battles, the hunt, the phone.
#pragma once

#include "engine/button.h"

namespace FieldUiStyle {

Box panel(float inner_margin = 10);
void button(Button& button, bool primary = false);  // its face; captions stay as they are

}  // namespace FieldUiStyle
