// All models of a family side by side, each from several sides: how they are compared with their icons.
#pragma once

#include "engine/control.h"

void open_sheet(Control& window, const std::string& family);
