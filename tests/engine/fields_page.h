// A page with every control that a player writes, pulls or chooses with, as a screen of the game would build
// it.
#pragma once

#include "engine/control.h"

void build_fields_page(Control& page);
