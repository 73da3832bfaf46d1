#include "rules/trade/customer_exchange.h"

#include "base/chance.h"
#include "rules/trade/trading.h"

namespace CustomerExchange {

bool willing(const Value& customer) {
    if (customer["contact"] == "merchant" || customer["contact"] == "laozhou") return true;
    return text_hash(customer["id"].text()) % 3 != 0;
}

Dict quote(Trading& /*trading*/, const Value& /*give*/, const Value& /*take*/, bool /*waive*/) {
    return {{"error", "先选好要交换的物品。"}};
}

std::string confirm(Trading& /*trading*/, const Value& /*give*/, const Value& /*take*/, bool /*waive*/) {
    return "先挑好想交易的货吧。";
}

}  // namespace CustomerExchange
