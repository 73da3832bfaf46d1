#include "screens/trade/page_buttons.h"

#include "base/text.h"
#include "engine/containers.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/customer_trade_ui.h"

void PageButtons::add(ShopFront& front, Control& parent, PageTurner& turner,
                      const std::function<void()>& turned) {
    if (turner.pages() == 1) return;
    auto& row = parent.add<Row>(8.f);
    auto add_button = [&](const char* caption, Int step) {
        auto turn = [&turner, step, turned] {
            turner.turn(step);
            turned();
        };
        auto& button = front.customer_ui.button(row, caption, turn);
        button.across = Fit::expand();
        button.set_enabled(turner.can_turn(step));
    };
    add_button("上一页", -1);
    auto& place = front.label(row, format_text("%d / %d 页", turner.number(), turner.pages()), 15);
    place.align = Align::center;
    place.fill_row();
    add_button("下一页", 1);
}
