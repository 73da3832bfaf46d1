// A box that is ticked or not, with its caption behind it.
#pragma once

#include "engine/button.h"

class CheckBox : public Button {
public:
    explicit CheckBox(std::string caption = "", std::string name = "");
    Style<TickLook> box_style{*this, &Theme::check_box};

protected:
    Size mark_size() const override;
    void draw_mark(Canvas& canvas, Rect place) override;
};
