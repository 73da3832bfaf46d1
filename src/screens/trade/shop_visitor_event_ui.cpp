#include "screens/trade/shop_visitor_event_ui.h"

void ShopVisitorEventUi::start(Int) { (void)_front; }
