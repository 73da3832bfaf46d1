// What the player does with a merchant. Every step wants back the quote that he has seen.
#include "rules/day/explore_tables.h"
#include "rules/trips/merchant_friendship.h"
#include "rules/trips/merchant_purchase.h"
#include "rules/trips/merchant_visit.h"

static constexpr ExploreAction ACTIONS[] = {
    {"merchant_visit", MapMerchants::travel},    {"merchant_buy", MapMerchants::buy},
    {"merchant_arrange", MapMerchants::arrange}, {"merchant_gift", MapMerchants::give},
    {"merchant_reset", MapMerchants::undo},      {"merchant_finish", MapMerchants::finish},
};

const std::span<const ExploreAction> MERCHANT_ACTIONS = ACTIONS;
