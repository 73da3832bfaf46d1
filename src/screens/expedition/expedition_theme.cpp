#include "screens/expedition/expedition_theme.h"

#include "engine/check_box.h"
#include "engine/label.h"
#include "screens/kit/skins.h"

static const Skins::Tints TINTS{Color::WHITE, 0xfff0d0, 0xacb29c, {0.55f, 0.58f, 0.52f, 0.8f}};

Box ExpeditionTheme::frame(float inner_margin) { return Skins::box("skins/frame", inner_margin); }
Box ExpeditionTheme::header() { return Skins::box("skins/nameplate", {12, 4}); }
Box ExpeditionTheme::resource(float inner_margin) {
    return Box::flat(0x1b2c21, 0x56634a, 1, 0, inner_margin);
}

Box ExpeditionTheme::over_scene() { return Box::flat(0x1b2c21, Color::CLEAR, 0, 3, {8, 0}); }

Label& ExpeditionTheme::add_text(Control& parent, const std::string& text, float size, Color color) {
    auto& label = parent.add<Label>(text, Font{size});
    label.style->color = color;
    return label;
}

static void write(Button& button, float size) {
    button.style->font = Font{size};
    button.style->color = button.style->color_hover = button.style->color_pressed = ExpeditionTheme::INK;
    button.style->color_disabled = ExpeditionTheme::MUTED;
}

void ExpeditionTheme::action(Button& button, bool primary) {
    const bool is_small = button.caption() == "×" || button.caption() == "?";
    Skins::dress(button, is_small ? "skins/close" : primary ? "skins/primary" : "skins/secondary", 8, TINTS);
    write(button, is_small ? 20 : primary ? 18 : 16);
    button.style->least = is_small ? Size{48, 48} : Size{48, primary ? 54.f : 48.f};
}

void ExpeditionTheme::tile(Button& button, bool chosen) {
    const Color fill = chosen ? 0x263b2d : 0x112219, border = chosen ? GOLD : 0x627053;
    auto plate = [&](Color color) { return Box::flat(color, border, chosen ? 2 : 1, 0, 6); };
    button.style->normal = button.style->disabled = plate(fill);
    button.style->hover = plate(fill.lightened(0.08f));
    button.style->pressed = plate(fill.darkened(0.12f));
    button.style->focus = Box::empty();
    write(button, 15);
}

Button& ExpeditionTheme::choice(Control& parent, const std::string& caption, const std::string& name) {
    auto& choice = parent.add<CheckBox>(caption, name);
    Skins::dress(choice, "skins/secondary", {16, 8}, TINTS);
    write(choice, 16);
    choice.style->least = Size{48, 50};
    choice.across = Fit::expand();
    const Color dark = 0x17281f;
    choice.box_style = {.off = Box::flat(dark, 0x9ca58b, 2),
                        .on = Box::flat(dark, 0xe4c782, 2),
                        .disabled = Box::flat(dark, 0x676b5e, 2),
                        .mark = 0xe4c782,
                        .size = Size{20, 20}};
    return choice;
}
