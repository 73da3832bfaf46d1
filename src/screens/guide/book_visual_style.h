// The handbook's look: ink on the pages of an open book, and a seal of wax to close it with.
#pragma once

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/theme.h"

namespace BookVisualStyle {

inline constexpr Size SIZE{420, 590};
inline constexpr Color INK = 0x344333, MUTED = 0x6b5c42;

Box pages();  // with their margins
Theme theme();
void decorate_close(Button& button);

Column& card(Control& parent);  // the column inside a new one, for its content

}  // namespace BookVisualStyle
