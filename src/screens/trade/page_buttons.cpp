#include "screens/trade/page_buttons.h"

#include "screens/kit/turning_row.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/customer_trade_ui.h"

void PageButtons::add(ShopFront& front, Control& parent, PageTurner& turner,
                      const std::function<void()>& turned) {
    if (turner.pages() == 1) return;
    const auto turn = [&turner, turned = front.customer_ui.for_this_customer(turned)](Int place) {
        turner.turn_to(place);
        turned();
    };
    TurningRow{{"上一页"}, {"下一页"}, turner.place(), turner.pages(), turn, "%d / %d 页"}.add_to(
        parent, [](Button& way) { CustomerTradeUi::action_style(way); });
}
