// Something that is on or off, with a knob that lies on its side.
#pragma once

#include "engine/button.h"

class Switch : public Button {
public:
    explicit Switch(std::string caption = "", std::string name = "");
    TickLook switch_style;

protected:
    ButtonLook Theme::* kind() const override { return &Theme::choice; }
    Size mark_size() const override;
    void draw_mark(Canvas& canvas, Rect place) override;
};
