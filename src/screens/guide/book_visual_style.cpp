#include "screens/guide/book_visual_style.h"

#include "screens/kit/dropdown_style.h"
#include "screens/kit/skins.h"

static constexpr Color EDGE = 0xb6a078;
static const Color PAPER = Color(0.85f, 0.77f, 0.58f, 0.25f);

static Box plate(Color fill) { return Box::flat(fill, EDGE, 1, 0, {10, 8}); }

// A finger finds it beside it, too; and what is written keeps clear of it.
static Box bar(Color fill) {
    Box box = Box::flat(fill);
    box.spread = {-6, 0, 0, 0};
    return box;
}

static void write_in_ink(ButtonLook& look) {
    look.normal = look.disabled = plate(PAPER);
    look.hover = plate(0xe5d1a4);
    look.pressed = plate(0xd8c18f);
    look.focus = Box::empty();
    look.color = look.color_hover = look.color_pressed = BookVisualStyle::INK;
    look.color_disabled = BookVisualStyle::INK.faded(0.45f);
}

Box BookVisualStyle::pages() { return Skins::box("skins/book", {64, 32, 58, 48}); }

Theme BookVisualStyle::theme() {
    Theme theme;
    DropdownStyle::apply(theme, DropdownStyle::Palette::paper);
    theme.label.color = INK;
    write_in_ink(theme.button);
    write_in_ink(theme.drop_down);
    theme.scroll_bar.track = bar(Color(0.3f, 0.3f, 0.2f, 0.08f));
    theme.scroll_bar.grip = theme.scroll_bar.grip_hover = theme.scroll_bar.grip_pressed = bar(0x99865f);
    return theme;
}

void BookVisualStyle::decorate_close(Button& button) {
    static const Skins::Tints TINTS{
        Color::WHITE, {1.12f, 1.1f, 1.04f, 1}, {0.87f, 0.88f, 0.83f, 1}, {0.7f, 0.7f, 0.7f, 1}};
    constexpr float GIVES_WAY = 2;  // under the finger
    Skins::dress(button, "skins/book_close", {}, TINTS);
    button.style->pressed->spread = {0, -GIVES_WAY, 0, GIVES_WAY};
    button.set_caption("");
}

Column& BookVisualStyle::card(Control& parent) {
    auto& panel = parent.add<Panel>(plate(PAPER));
    panel.across = Fit::expand();
    return panel.add<Column>(6.f);
}
