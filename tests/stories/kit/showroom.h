// The shop with everything that is drawn with skins: speech on paper, the window of a stove, a page of the
// phone, a place outside.
#pragma once

#include "engine/control.h"

void open_showroom(Control& screen);
