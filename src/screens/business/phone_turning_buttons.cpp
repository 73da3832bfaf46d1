/*
 * Adds a row to the popup's footer with the place between two buttons, which call `show` with the
 * place before or after and are dead outside 0 to `count` − 1.
 */
#include "screens/business/phone_turning_buttons.h"

#include "base/text.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"

void PhoneTurningButtons::add_to(ShopFront& front) const {
    auto& row = front.popup.fixed_footer().add<Row>(10.f);
    const auto add = [&](const std::string& caption, const char* name, Int to) {
        // `show` is copied, as the button may outlive this struct.
        auto& button = front.button(row, caption, name, [show = show, to] { show(to); });
        ShopMenuStyle::action(button);
        button.across = Fit::expand();
        button.set_enabled(to >= 0 && to < count);
    };
    add(before, "PageBefore", place - 1);
    auto& middle = front.label(row, format_text("%s%d / %d", what, place + 1, count), 16, "PagePlace");
    middle.align = Align::center;
    middle.fill_row();
    add(after, "PageAfter", place + 1);
}
