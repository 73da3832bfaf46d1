/*
 * Darkens the window and centers a wooden board whose column derived classes fill, with add_text
 * and add_button for a common look. The constructor builds the board without a size. _fit gives it
 * one when the dialog enters, and again whenever the window is resized.
 */
#include "screens/kit/wood_dialog.h"

#include "screens/kit/skins.h"

static constexpr float EDGE = 24;  // of the window, on both sides together
static const Color BOARD = 0x2d2218, FRAME = 0xb49973;
static const Color TEXT = 0xefdfba, CAPTION = 0xfff0ce;
static const Color AT_HAND = 0xffdb8a, OTHER = 0x8e7353;

WoodDialog::WoodDialog(std::string name, int layer, float greatest_width)
    : Layer(layer, std::move(name)), _greatest_width(greatest_width) {
    // The layer stops the touches that miss the board, so they don't reach what lies behind.
    touch = Touch::stop;
    auto& middle = add<Center>();
    middle.fill();
    _board = &middle.add<Panel>(Skins::box("skins/wood", 12, FRAME));
    _rows = &_board->add<Panel>(Box::flat(BOARD, Color::CLEAR, 0, 0, 12)).add<Column>(14.f);
}

Label& WoodDialog::add_text(Control& parent, float size, std::string text, std::string name) {
    auto& label = parent.add<Label>(std::move(text), Font{size}, std::move(name));
    label.style->color = TEXT;
    label.across = Fit::expand();
    label.wrap();
    return label;
}

Button& WoodDialog::add_button(Control& parent, Wood wood, Size least, std::string caption,
                               std::string name) {
    auto& button = parent.add<Button>(std::move(caption), std::move(name));
    dress(button, wood);
    // The font and the caption colors come after dress, so that they have the last word.
    button.style->font = Font{18};
    button.style->color = button.style->color_hover = button.style->color_pressed = CAPTION;
    button.set_least_size(least);
    return button;
}

void WoodDialog::dress(Button& button, Wood wood) {
    const Color tint = wood == Wood::at_hand ? AT_HAND : OTHER;
    // One picture serves the four states: lighter under the pointer, darker when pressed, darkest
    // when disabled.
    Skins::dress(button, "skins/wood", 8,
                 {tint, tint.lightened(0.12f), tint.darkened(0.15f), tint.darkened(0.4f)});
}

void WoodDialog::entered() { _fit(); }

void WoodDialog::notice(Notice notice) {
    if (notice == Notice::window_resized) _fit();
}

void WoodDialog::_fit() {
    const Size window = Scene::get().size();
    // With a greatest width of 560, a window of 800 gives 560 and one of 400 gives 400 - 24 = 376.
    // The height only gets an upper limit, so a dialog with little in it stays low.
    _board->set_least_size({std::min(_greatest_width, window.x - EDGE), 0});
    _board->set_greatest_height(window.y - EDGE);
}

void WoodDialog::draw(Canvas& canvas) { canvas.rectangle({{}, size()}, shade); }
