#include "screens/business/page_buttons.h"

#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"

void PageButtons::add_to(ShopFront& front) const {
    auto& row = front.popup.fixed_footer().add<Row>(10.f);
    const auto add = [&](const std::string& text, const char* name, Int to) {
        auto& button = front.button(row, text, name, [show = show, to] { show(to); });
        ShopMenuStyle::action(button);
        button.across = Fit::expand();
        button.set_enabled(to >= 0 && to < count);
    };
    add(before, "PageBefore", place - 1);
    auto& middle = front.label(row, caption, 16, "PagePlace");
    middle.align = Align::center;
    middle.down = Fit::center();
    middle.across = Fit::expand();
    add(after, "PageAfter", place + 1);
}
