#include "screens/trade/customer_exchange_ui.h"

void CustomerExchangeUi::start() { (void)_front; }
