// A control that its owner draws: behind its children, or over them. Touches fall through it.
#pragma once

#include <functional>

#include "engine/control.h"

class Painted : public Control {
public:
    using Paint = std::function<void(Canvas&, Size)>;
    explicit Painted(Paint behind = nullptr, std::string name = "")
        : Control(std::move(name)), paint(std::move(behind)) {
        touch = Touch::ignore;
    }
    Paint paint, paint_above;  // call redraw when they would draw something else

protected:
    void draw(Canvas& canvas) override {
        if (paint) paint(canvas, size());
    }
    void draw_above(Canvas& canvas) override {
        if (paint_above) paint_above(canvas, size());
    }
};
