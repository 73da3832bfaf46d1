/*
 * Fills one Theme with colours, boxes and sizes and hands it out as a shared constant. The named
 * colours go through two small helpers, which add a shadow or change how far a box is drawn, and
 * through a maker of button looks that three kinds of control share. The whole is put together at
 * the first call of Theme::standard() and not changed afterwards.
 */
#include "engine/theme.h"

// A shop after hard years, by lamplight: grey-green walls, worn brass, paper. What can be touched is lighter
// than what lies behind it; what is chosen or held looks lit.
static const Color WALL = 0x202c26, WELL = 0x151d19, BOARD = 0x33463b, LIT_BOARD = 0x56502f;
static const Color BRASS = 0xa58d60, DULL_BRASS = 0x7c7150, GOLD = 0xdfc892;
static const Color PAPER = 0xdedbc3, BRIGHT_PAPER = 0xe8e1c6, FADED_PAPER = 0x94988a;

static constexpr float TOUCH = 44;  // units that a finger hits well

// Works on its own copy of the box, so the one passed in keeps its look. The shadow falls 2 units
// down, as from a light above.
static Box raised(Box box, float opacity, float size) {
    box.shadow = Color::BLACK.faded(opacity);
    box.shadow_size = size;
    box.shadow_offset = {0, 2};
    return box;
}

// Negative sides draw the box smaller than the place it has, without making that place smaller.
static Box spread(Box box, Sides sides) {
    box.spread = sides;
    return box;
}

static ButtonLook buttons(Sides margins) {
    ButtonLook look;
    look.font = Font{16};
    look.least_font = 0;
    look.normal = raised(Box::flat(BOARD, DULL_BRASS, 1, 5, margins), 0.4f, 1);
    look.hover = raised(Box::flat(BOARD.lightened(0.08f), BRASS, 1, 5, margins), 0.4f, 1);
    // No shadow here: a pressed button seems to sink to the ground.
    look.pressed = Box::flat(LIT_BOARD, GOLD, 1, 5, margins);
    look.disabled = Box::flat(WALL.lightened(0.03f), 0x454f48, 1, 5, margins);
    // Clear inside, because it lies over the box of the current state, which has to show through.
    look.focus = Box::flat(Color::CLEAR, GOLD, 2, 5);
    look.color = PAPER;
    look.color_hover = look.color_pressed = BRIGHT_PAPER;
    look.color_disabled = FADED_PAPER;
    look.icon_gap = 8;
    look.least = Size{TOUCH, TOUCH};
    look.least_touch = 0;
    return look;
}

// Every entry of every look needs a value here, since nothing stands behind this theme. A new
// entry in the header needs one, too.
static Theme make_standard() {
    Theme theme;
    // Outline and shadow are clear, yet their width and offset are set: a label that names just a
    // colour for one of them gets a usable shape with it.
    theme.label = {.font = Font{16},
                   .least_font = 0,
                   .color = PAPER,
                   .box = Box::empty(),
                   .outline = Color::CLEAR,
                   .shadow = Color::CLEAR,
                   .outline_width = 2,
                   .shadow_offset = Point{1, 1},
                   .line_spacing = 3,
                   .link = GOLD};
    theme.button = buttons({12, 8});
    theme.drop_down = buttons({12, 8});
    // Starts as a button and then loses its four backgrounds; the focus ring, the text colours and
    // the least size of a button stay.
    theme.choice = buttons({});
    theme.choice.normal = theme.choice.hover = theme.choice.pressed = theme.choice.disabled =
        Box::empty({4, 6});
    theme.rule = {.color = DULL_BRASS, .width = 1, .room = 3};

    theme.panel.box = Box::flat(WALL, BRASS, 2, 5, {12, 8});
    theme.tooltip.box = raised(Box::flat(WELL, BRASS, 1, 5, {10, 7}), 0.5f, 8);

    theme.field = {.font = Font{16},
                   .normal = Box::flat(WELL, DULL_BRASS, 1, 4, {10, 10}),
                   .focus = Box::flat(WELL, GOLD, 2, 4, {10, 10}),
                   .color = BRIGHT_PAPER,
                   .hint = FADED_PAPER,
                   .selection = BRASS.faded(0.45f),
                   .caret = GOLD};

    // Grips and knobs take a finger's room and are drawn smaller.
    theme.slider = {.track = Box::flat(WELL, DULL_BRASS, 1, 5),
                    .filled = Box::flat(BRASS, Color::CLEAR, 0, 5),
                    .grip = spread(Box::flat(PAPER, DULL_BRASS, 2, 13), {0, -9}),
                    .grip_hover = spread(Box::flat(BRIGHT_PAPER, BRASS, 2, 13), {0, -9}),
                    .grip_pressed = spread(Box::flat(GOLD, BRIGHT_PAPER, 2, 13), {0, -9}),
                    .thickness = 10,
                    .grip_size = Size{26, TOUCH}};
    // Of the 12 units across, 3 go on each side, so a bar 6 wide is drawn, with corners of 3 to
    // round its ends.
    theme.scroll_bar = {.track = Box::empty(),
                        .filled = Box::empty(),
                        .grip = spread(Box::flat(DULL_BRASS, Color::CLEAR, 0, 3), {-3, -2}),
                        .grip_hover = spread(Box::flat(BRASS, Color::CLEAR, 0, 3), {-3, -2}),
                        .grip_pressed = spread(Box::flat(GOLD, Color::CLEAR, 0, 3), {-3, -2}),
                        .thickness = 12,
                        .grip_size = Size{}};
    // Nothing can be gripped here, but the entries are set all the same. The filling's corners are
    // 3, which is the track's 4 less its border of 1.
    theme.progress = {.track = Box::flat(WELL, DULL_BRASS, 1, 4),
                      .filled = Box::flat(0xb6aa6c, Color::CLEAR, 0, 3),
                      .grip = Box::empty(),
                      .grip_hover = Box::empty(),
                      .grip_pressed = Box::empty(),
                      .thickness = 12,
                      .grip_size = Size{}};

    theme.menu = {.font = Font{16},
                  .panel = raised(Box::flat(WALL, BRASS, 1, 5, {6, 6}), 0.5f, 10),
                  .row_hover = Box::flat(BOARD, Color::CLEAR, 0, 3, {10, 0}),
                  .color = PAPER,
                  .color_disabled = FADED_PAPER,
                  .tick = GOLD,
                  .row_height = TOUCH};

    theme.check_box = {.off = Box::flat(WELL, DULL_BRASS, 2, 4),
                       .on = Box::flat(LIT_BOARD, GOLD, 2, 4),
                       .disabled = Box::flat(WALL, 0x5a6159, 2, 4),
                       .mark = BRIGHT_PAPER,
                       .size = Size{22, 22}};
    // Corners of 13 are half the height of 26, so both ends are half circles.
    theme.toggle = {.off = Box::flat(WELL, DULL_BRASS, 2, 13),
                    .on = Box::flat(0x6f7d45, GOLD, 2, 13),
                    .disabled = Box::flat(WALL, 0x5a6159, 2, 13),
                    .mark = BRIGHT_PAPER,
                    .size = Size{46, 26}};
    return theme;
}

const Theme& Theme::standard() {
    static const Theme THEME = make_standard();
    return THEME;
}
