// The row that belongs to whatever is read page by page: a button to the page before, where the player is,
// and a button to the next.
#pragma once

#include <functional>
#include <string>

#include "base/numbers.h"

class Button;
class Control;
class Label;

struct TurningRow {
    struct Way {
        std::string caption, name = "", help = "";  // where an arrow is all the caption
    };
    Way back, on;
    Int place, count;                     // from 0
    std::function<void(Int place)> show;  // another page
    const char* counted = "%d / %d";      // says which of them this is

    // `dress` makes the buttons look as they do in that part of the game, where its theme doesn't. Returns
    // the words between them.
    Label& add_to(Control& parent, const std::function<void(Button&)>& dress = [](Button&) {}) const;
};
