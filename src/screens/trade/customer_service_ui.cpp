#include "screens/trade/customer_service_ui.h"

void CustomerServiceUi::customer_entry(Control&) {}
void CustomerServiceUi::complaint(const std::string&) {}
void CustomerServiceUi::return_item(Int) {}
void CustomerServiceUi::arrange(const std::string&) {}
void CustomerServiceUi::select_custom() { (void)_front; }
