// The colours of drop-down lists, their buttons and scroll bars, to go with the page that they are on.
#pragma once

#include "engine/theme.h"

namespace DropdownStyle {

enum class Palette { field, shop, paper, settings, trade };

void apply(Theme& theme, Palette palette = Palette::field);

}  // namespace DropdownStyle
