// A small button on the front of the counter, where there is no room for more than its words.
#pragma once

#include "screens/art/palette.h"
#include "screens/kit/touch_action_button.h"

class CounterButton : public TouchActionButton {
public:
    CounterButton(std::string caption, std::string name, std::function<void()> action)
        : TouchActionButton(std::move(caption), std::move(name), std::move(action)) {
        const Sides margins{4, 2};
        const Box up = Box::flat(Palette::WOOD[1], Palette::WOOD[4], 1, 2, margins),
                  down = Box::flat(Palette::WOOD[0], Palette::WOOD[4], 1, 2, margins),
                  off = Box::flat(Palette::WOOD[0], Palette::WOOD[2], 1, 2, margins);
        style = {.font = Font{15},
                 .normal = up,
                 .hover = up,
                 .pressed = down,
                 .disabled = off,
                 .focus = Box::empty(),
                 .color = Palette::WOOD[6],
                 .color_disabled = Palette::WOOD[3],
                 .least = Size{}};
    }

    // A finger finds it on the counter's top, too.
    bool covers(Point place) const override {
        const float beyond = std::max(0.f, 44 - size().y);
        return Rect{{0, -beyond}, {size().x, size().y + beyond}}.contains(place);
    }
};
