// A thing in a list: its picture on a dark cell, and beside it what there is to say.
#pragma once

#include <string>

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"

namespace ThingTile {

Panel& cell(Control& parent, const Picture& picture, Size room);
Label& add(Control& parent, const Picture& picture, const std::string& text);  // the two side by side

// Before the caption of a button, within so much room.
void set_icon(Button& button, const Picture& picture, Size room);

}  // namespace ThingTile
