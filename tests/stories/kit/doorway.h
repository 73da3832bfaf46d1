// The shop's back wall at work: the shutter, somebody who comes and goes, the bell, the coins. And an album
// of everybody, to see how they blink.
#pragma once

#include "engine/control.h"

void open_doorway(Control& screen);
void open_album(Control& screen);
