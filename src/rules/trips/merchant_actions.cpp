// What the player does with a merchant. Every step there wants back the quote that he has seen.
#include "rules/day/explore_tables.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trips/merchant_friendship.h"
#include "rules/trips/merchant_purchase.h"
#include "rules/trips/merchant_visit.h"

// At home again: what he brings goes into the boxes, and what he took along stays in the bag.
static std::string unpack(DayCycle& shop, const Value& bag) {
    if (shop.is_away()) return "回店后再操作吧。";
    return tell(shop, ShopQuickActions::store_returned_loot(shop.state, bag.whole()));
}

static constexpr ExploreAction ACTIONS[] = {
    {"merchant_visit", MapMerchants::travel},
    {"merchant_buy", MapMerchants::buy},
    {"merchant_arrange", MapMerchants::arrange},
    {"merchant_gift", MapMerchants::give},
    {"merchant_reset", MapMerchants::undo},
    {"merchant_finish", MapMerchants::finish},
    {"merchant_unpack", unpack},
};

const std::span<const ExploreAction> MERCHANT_ACTIONS = ACTIONS;
