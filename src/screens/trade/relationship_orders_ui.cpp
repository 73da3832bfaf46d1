#include "screens/trade/relationship_orders_ui.h"

void RelationshipOrdersUi::open(const std::string&, const std::string&, const std::string&) { (void)_front; }
