// A glade with its own light, in which one of the animals that are hunted wanders to and fro.
#pragma once

#include "engine/control.h"

void open_glade(Control& window);
