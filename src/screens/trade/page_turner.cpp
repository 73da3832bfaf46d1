#include "screens/trade/page_turner.h"

#include "base/text.h"
#include "engine/containers.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/customer_trade_ui.h"

void PageTurner::add_buttons(ShopFront& front, Control& parent, const std::function<void()>& turned) {
    if (_pages == 1) return;
    auto& row = parent.add<Row>(8.f);
    auto add_button = [&](const char* caption, Int step) {
        auto turn = [this, step, turned] {
            _page += step;
            turned();
        };
        auto& button = front.customer_ui.button(row, caption, turn);
        button.across = Fit::expand();
        button.set_enabled(_page + step >= 0 && _page + step < _pages);
    };
    add_button("上一页", -1);
    auto& place = front.label(row, format_text("%d / %d 页", _page + 1, _pages), 15);
    place.align = Align::center;
    place.fill_row();
    add_button("下一页", 1);
}
