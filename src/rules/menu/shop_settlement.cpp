#include "rules/menu/shop_settlement.h"

#include <algorithm>

#include "rules/items/game_state.h"
#include "rules/trade/trading.h"

namespace ShopSettlement {

Int item_total(const GameState& state) {
    double total = 0;
    for (const auto& [uid, item] : state.items().dict())
        total += std::max(0.0, Trading::condition_value(item)) * item["quantity"].number();
    return std::max<Int>(0, rounded(total));
}

void record_start(GameState& state) {
    const Int items = item_total(state);
    Edit opening = state.inventories.edit("shop")["opening"];
    opening["settlement_cash"] = state.cash;
    opening["settlement_items"] = items;
}

}  // namespace ShopSettlement
