// How controls look: entries for each kind of control and each of its states. A theme holds for a part of the
// tree, a control's own entries come first, and what neither says is said by the standard theme.
#pragma once

#include <optional>

#include "engine/canvas.h"
#include "engine/font.h"
#include "engine/geometry.h"

struct LabelLook {
    std::optional<Font> font;
    std::optional<float> least_font;  // size that it grows to, where everything is shown small
    std::optional<Color> color;
    std::optional<Box> box;  // behind the text
    std::optional<Color> outline, shadow;
    std::optional<float> outline_width;
    std::optional<Point> shadow_offset;
    std::optional<float> line_spacing;
    std::optional<Color> link;
};

struct ButtonLook {
    std::optional<Font> font;
    std::optional<float> least_font;
    std::optional<Box> normal, hover, pressed, disabled, focus;  // focus is drawn over the others
    std::optional<Color> color, color_hover, color_pressed, color_disabled;
    std::optional<float> icon_gap;
    std::optional<Size> least;         // that a finger hits well; Size() where there is no room for that
    std::optional<float> least_touch;  // width and height that it grows to, where everything is shown small
};

struct RuleLook {
    std::optional<Color> color;
    std::optional<float> width, room;  // of the line, and on each side of it
};

struct PanelLook {
    std::optional<Box> box;
};

struct FieldLook {  // text and number fields
    std::optional<Font> font;
    std::optional<Box> normal, focus;
    std::optional<Color> color, hint, selection, caret;
};

struct SliderLook {  // and progress bars and scroll bars
    std::optional<Box> track, filled, grip, grip_hover, grip_pressed;
    std::optional<float> thickness;
    std::optional<Size> grip_size;  // of a slider's knob
};

struct MenuLook {
    std::optional<Font> font;
    std::optional<Box> panel, row_hover;
    std::optional<Color> color, color_disabled, tick;
    std::optional<float> row_height;
};

struct TickLook {  // what a check box or a switch has beside its caption
    std::optional<Box> off, on, disabled;
    std::optional<Color> mark;  // the tick, or the switch's knob
    std::optional<Size> size;
};

struct Theme {
    LabelLook label;
    ButtonLook button, drop_down;
    ButtonLook choice;  // a check box or a switch, without its box
    PanelLook panel, tooltip;
    RuleLook rule;
    FieldLook field;
    SliderLook slider, progress, scroll_bar;
    MenuLook menu;
    TickLook check_box, toggle;
    static const Theme& standard();  // every entry is set
};
