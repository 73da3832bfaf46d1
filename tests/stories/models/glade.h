// A glade with a light of its own, in which one of the animals that are hunted wanders to and fro. A touch
// tells what it would have hit.
#pragma once

#include "engine/control.h"

void open_glade(Control& window);
Rect part_of_glade(const Control& glade, const std::string& organ);  // "head" or "heart", as it stands now
