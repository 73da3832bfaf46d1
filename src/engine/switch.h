// Something that is on or off, with a knob that lies on its side.
#pragma once

#include "engine/button.h"

class Switch : public Button {
public:
    explicit Switch(std::string caption = "", std::string name = "");
    Style<TickLook> switch_style{*this, &Theme::toggle};

protected:
    Size mark_size() const override;
    void draw_mark(Canvas& canvas, Rect place) override;
};
