/*
 * Lays out the frame that the pages of a new shop share: open() replaces the menu's page, the
 * constructor makes the body and the row of steps, and the callers fill them.
 */
#include "screens/menu/new_shop_board.h"

#include "screens/kit/menu_popup.h"
#include "screens/menu/opening_menu.h"

static constexpr float WIDTH = 452, EDGE = 14;

NewShopBoard& NewShopBoard::open(OpeningMenu& menu, const std::string& title, std::function<void()> back) {
    // back is copied here and moved only afterwards, as the menu and the board's own button both
    // need it.
    auto& place = menu.open_page(back).add<Column>(0.f);
    place.stretch({0.5f, 0, 0.5f, 1}, {WIDTH / -2, EDGE, WIDTH / 2, -EDGE});
    place.align = Align::end;
    return place.add<NewShopBoard>(title, std::move(back));
}

NewShopBoard::NewShopBoard(const std::string& title, std::function<void()> back)
    : MenuBoard(title, {"‹", "OpeningBack", FacilityButtonStyle::Role::leaf, std::move(back)},
                "NewShopBoard") {
    rows().set_gap(10);
    _body = &rows().add<Column>(8.f);
    _body->down = Fit::expand();
    _steps = &rows().add<Row>(10.f);
}

Button& NewShopBoard::add_step(const std::string& caption, const std::string& name,
                               std::function<void()> action, bool primary) {
    Button& button = wood_button(*_steps, caption, name, std::move(action), primary);
    button.style->font = Font{18};
    return button;
}

void NewShopBoard::add_tab(Row& tabs, const std::string& caption, const std::string& name, bool is_shown,
                           std::function<void()> action) {
    auto& tab = wood_button(tabs, caption, name, std::move(action), is_shown);
    if (!is_shown) return;
    // The shown tab can't be pressed, but it takes over the normal look and colour so that it
    // doesn't appear switched off.
    tab.set_enabled(false);
    tab.style->disabled = tab.style[&ButtonLook::normal];
    tab.style->color_disabled = tab.style[&ButtonLook::color];
}
