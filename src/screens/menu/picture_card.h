// A picture to choose, with its name below it. The one that is chosen lies on lighter wood.
#pragma once

#include <string>

#include "screens/kit/touch_action_button.h"

class Label;

class PictureCard : public TouchActionButton {
public:
    PictureCard(const Picture& picture, const std::string& caption, const std::string& name, bool chosen);

    // A little plate in an upper corner.
    Label& add_note(const std::string& text, Align side, const std::string& name = "");
};
