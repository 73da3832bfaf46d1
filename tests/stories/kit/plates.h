// Two plates, one under each thumb, that tell what they felt.
#pragma once

#include "engine/control.h"

void open_plates(Control& screen);
