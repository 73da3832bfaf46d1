// What a regular has ordered, out of the shop's stock.
#include "base/text.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/living_resources.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/sold_goods.h"
#include "rules/trade/trading.h"

// Water is ordered by the bottle, and a full one is meant.
static bool is_sound(const Value& item) {
    return FoodQuality::usable(item) && LivingResources::volume(item) == LivingResources::capacity(item);
}

OrderDelivery Trading::order_preview() const {
    const Dict& order = relationships.order;
    if (order["status"] != "open") return {"当前没有待交付订单。"};
    if (state.day > order["due_day"].whole()) return {"这张订单已过期，不会扣除信誉。"};
    OrderDelivery delivery{.payout = order["payout"].whole()};
    Int missing = order["quantity"].whole();
    bool is_on_show = false;  // something that he could take back to deliver it
    for (const Int uid : StorageRules::spare_first(state)) {
        if (missing == 0) break;
        const Value& item = state.item(uid);
        if (item["kind"] != order["kind"] || !is_sound(item)) continue;
        const std::string refusal = SoldGoods::place_error(state, uid);
        is_on_show |= refusal == StorageRules::ON_SHOW;
        if (!refusal.empty()) continue;
        const Int units = std::min(missing, item["quantity"].whole());
        delivery.lines.push(Dict{{"uid", uid}, {"quantity", units}});
        missing -= units;
    }
    if (missing > 0)
        delivery.error = format_text("订单还缺 %d %s；留用物品不会被消耗。%s", missing,
                                     order["kind"] == "water" ? "瓶装满的水" : "份可交付货物",
                                     is_on_show ? "招牌上展示的，先取回店内才能交付。" : "");
    return delivery;
}

std::string Trading::fulfill_order() {
    const OrderDelivery delivery = order_preview();
    if (!delivery.error.empty()) return delivery.error;
    for (const Value& line : delivery.lines.list()) {
        const Int uid = line["uid"].whole();
        StackTradeCredit::consume(state.edit_item(uid), line["quantity"].whole());
        if (state.item(uid)["quantity"].whole() == 0) state.remove_item_tree(uid);
    }
    state.cash += delivery.payout;
    relationships.complete_order();
    state.changed();
    changed();
    return "";
}
