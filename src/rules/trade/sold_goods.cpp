#include "rules/trade/sold_goods.h"

#include "rules/items/game_state.h"
#include "rules/items/living_resources.h"
#include "rules/items/proficiency.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/bought_goods.h"
#include "rules/trade/customer_requests.h"
#include "rules/trade/trading.h"

namespace SoldGoods {

std::string place_error(const GameState& shop, Int uid) {
    if (std::string refusal = StorageRules::sale_source_error(shop, uid); !refusal.empty()) return refusal;
    const std::string& place = shop.inventory_kind(shop.item(uid)["inventory"]);
    if (place == "aquarium") return "先从鱼缸取回这条鱼，再拿来交易吧。";
    if (place == "fishing_catch") return "这条鱼还在鱼篓里，没带回店。";
    if (place == "hands") return "这件还拿在手里，先卸下手持装备，再拿来交易吧。";
    if (place == "worn") return "这件还穿在身上，卸下来再卖吧。";
    if (StorageRules::is_station(place)) return "货还在加工设备里，取出来再交易吧。";
    return StorageRules::is_factory(place) ? "货物还在厂区或运输包裹中，请先调度到店里再交易。" : "";
}

bool is_empty_vessel(const Value& item) {
    return LivingResources::vessel(item) && LivingResources::volume(item) == 0;
}

static void count_off(Edit customer, const Value& item, Int units) {
    if (customer.has("bulk_order")) return;  // the booking counts for itself
    BoughtGoods::give_back(customer, item["kind"], units);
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
