// A small button on the front of the counter, where there is no room for more than its words.
#pragma once

#include "screens/kit/touch_action_button.h"

class CounterButton : public TouchActionButton {
public:
    CounterButton(std::string caption, std::string name, std::function<void()> action)
        : TouchActionButton(std::move(caption), std::move(name), std::move(action)) {
        const Sides margins{4, 2};
        const Box up = Box::flat(0x4a3224, 0xb98a54, 1, 2, margins),
                  down = Box::flat(0x2b1d18, 0xb98a54, 1, 2, margins);
        const Box off = Box::flat(0x2b1d18, 0x6f4a2f, 1, 2, margins);
        style = {.font = Font{14},
                 .normal = up,
                 .hover = up,
                 .pressed = down,
                 .disabled = off,
                 .focus = Box::empty(),
                 .color = 0xf0dcae,
                 .color_disabled = 0x96683f,
                 .least = Size{}};
    }

    // A finger finds it on the counter's top, too.
    bool covers(Point place) const override {
        const float beyond = std::max(0.f, 44 - size().y);
        return Rect{{0, -beyond}, {size().x, size().y + beyond}}.contains(place);
    }
};
