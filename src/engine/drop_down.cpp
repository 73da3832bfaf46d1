/*
 * Keeps the choices in its menu, where the tick marks the chosen one and the caption copies its
 * text. A press opens the menu. A pick there goes through choose first and then out as the chosen
 * signal, so listeners already find the new choice.
 */
#include "engine/drop_down.h"

static constexpr float MOST_OWN_WIDTH = 200;  // a longer choice is cut, unless the screen gives it more room

DropDown::DropDown(std::string name) : Button("", std::move(name)), menu(add<PopupMenu>()) {
    style.use(&Theme::drop_down);
    align = Align::begin;
    mark_is_last = true;
    wrap(1);
    on(pressed, [this] { menu.open_beside(window_rect()); });
    on(menu.chosen, [this](Int id) {
        choose(id);
        chosen(id);
    });
}

void DropDown::add_choice(Int id, std::string text, bool enabled) {
    menu.choices.push_back({id, std::move(text), false, !enabled});
    if (menu.choices.size() == 1) choose(id);
    measure_again();
}

// An unknown id clears every tick but leaves the caption, and choice then answers -1.
void DropDown::choose(Int id) {
    for (PopupMenu::Choice& choice : menu.choices) {
        choice.ticked = choice.id == id;
        if (choice.ticked) set_caption(choice.text);
    }
}

Int DropDown::choice() const {
    auto ticked = std::ranges::find(menu.choices, true, &PopupMenu::Choice::ticked);
    return ticked == menu.choices.end() ? -1 : ticked->id;
}

float DropDown::content_width() const {
    float widest = 0;
    for (const auto& choice : menu.choices) widest = std::max(widest, font().width_of(choice.text));
    float beside = style[&ButtonLook::normal].margins.sum().x + mark_size().x + style[&ButtonLook::icon_gap];
    // The limit holds for the choices, not for what Button itself needs: a widest text of 150.3
    // with 30 beside it asks for 181, one of 190 for 200.
    return std::max(Button::content_width(), std::min(std::ceil(widest) + beside, MOST_OWN_WIDTH));
}

Size DropDown::mark_size() const { return {10, 5}; }

void DropDown::draw_mark(Canvas& canvas, Rect place) {
    Point arrow[] = {place.position, {place.center().x, place.bottom()}, {place.right(), place.top()}};
    canvas.polyline(arrow, menu.style[&MenuLook::tick].faded(enabled() ? 1 : 0.45f), 2);
}
