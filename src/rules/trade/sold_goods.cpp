#include "rules/trade/sold_goods.h"

#include "rules/items/game_state.h"
#include "rules/items/living_resources.h"
#include "rules/items/proficiency.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/trade/customer_requests.h"
#include "rules/trade/trading.h"

namespace SoldGoods {

bool is_empty_vessel(const Value& item) {
    return LivingResources::vessel(item) && LivingResources::volume(item) == 0;
}

static void count_off(Edit customer, const Value& item, Int units) {
    if (customer.has("bulk_order")) return;  // the booking counts for itself
    customer["demand"][Trading::trade_category(item)] -= units;
    if (!is_empty_vessel(item)) CustomerRequests::deliver(customer, item["kind"], units);
}

void hand_over(GameState& shop, Edit customer, const Value& line) {
    const Int uid = line["key"].whole(), units = line["quantity"].whole();
    const Value item = shop.item(uid);
    count_off(customer, item, units);
    const Int worth = product(line["price"].whole(), units);
    Proficiency::trade_credit(shop, StackTradeCredit::sale_value(item, units, worth));
    StackTradeCredit::consume(shop.edit_item(uid), units);
    if (shop.item(uid)["quantity"].whole() == 0) shop.remove_item_tree(uid);
}

}  // namespace SoldGoods
