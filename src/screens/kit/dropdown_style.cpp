#include "screens/kit/dropdown_style.h"

static constexpr float TOUCH = 44;  // the height of a row

struct Colors {
    Color fill, edge, hover, ink, accent, muted;
};

static const Colors& colors_of(DropdownStyle::Palette palette) {
    static const Colors FIELD{0x1b2c21, 0x8b8c61, 0x304631, 0xf0e3c2, 0xd5b77d, 0x899581};
    static const Colors SHOP{0x22372e, 0x7d8a65, 0x344e3e, 0xded8c5, 0xd4c496, 0x8b9b87};
    static const Colors PAPER{0xeee0bc, 0x99825c, 0xd8c18f, 0x344333, 0x795631, 0x84775b};
    static const Colors SETTINGS{0xefdcaf, 0x8d6334, 0xd8be8c, 0x513d29, 0x795631, 0x84705b};
    static const Colors TRADE{0x2c251c, 0x967a4d, 0x53432d, 0xe9dfc6, 0xd5b77d, 0x918575};
    switch (palette) {
        case DropdownStyle::Palette::field:
            return FIELD;
        case DropdownStyle::Palette::shop:
            return SHOP;
        case DropdownStyle::Palette::paper:
            return PAPER;
        case DropdownStyle::Palette::settings:
            return SETTINGS;
        case DropdownStyle::Palette::trade:
            return TRADE;
    }
    return FIELD;
}

// A finger finds a grip in the whole breadth of its bar; drawn, it leaves some of that free.
static Box bar(Color fill) {
    Box box = Box::flat(fill, Color::CLEAR, 0, 2);
    box.spread = {-2, 0};
    return box;
}

void DropdownStyle::apply(Theme& theme, Palette palette) {
    const Colors& colors = colors_of(palette);
    theme.menu = {.font = Font{16},
                  .panel = Box::flat(colors.fill, colors.edge, 1, 2, 6),
                  .row_hover = Box::flat(colors.hover, colors.edge.lightened(0.08f), 1, 2, 4),
                  .color = colors.ink,
                  .color_disabled = colors.muted,
                  .tick = colors.accent,
                  .row_height = TOUCH};
    theme.drop_down.color_disabled = colors.muted;
    theme.scroll_bar.track = bar(colors.fill.darkened(0.08f));
    theme.scroll_bar.grip = bar(colors.edge);
    theme.scroll_bar.grip_hover = bar(colors.edge.lightened(0.1f));
    theme.scroll_bar.grip_pressed = bar(colors.accent);
}
