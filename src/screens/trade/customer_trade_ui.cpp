#include "screens/trade/customer_trade_ui.h"

void CustomerTradeUi::customer() { (void)_front; }
void CustomerTradeUi::offers() {}
void CustomerTradeUi::transaction() {}
void CustomerTradeUi::negotiate() {}
void CustomerTradeUi::inspect_offer(const std::string&) {}
bool CustomerTradeUi::same_sale_group(Int left, Int right) const { return left == right; }
std::vector<CustomerTradeUi::SaleLine> CustomerTradeUi::sell_lines() const { return {}; }
void CustomerTradeUi::action_style(Button&, bool) {}
