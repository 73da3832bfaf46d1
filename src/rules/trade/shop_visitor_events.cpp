#include "rules/trade/shop_visitor_events.h"

namespace ShopVisitorEvents {

std::string validate(const Value& /*customer*/) { return ""; }
std::string resolve(DayCycle& /*cycle*/, Int /*uid*/, bool /*decline*/) { return "这件事已经处理过了。"; }
void morning(DayCycle& /*cycle*/) {}

}  // namespace ShopVisitorEvents
