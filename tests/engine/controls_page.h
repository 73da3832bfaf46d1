// A page with every control that says or does something, as a screen of the game would build it.
#pragma once

#include "engine/control.h"

void build_controls_page(Control& page);
