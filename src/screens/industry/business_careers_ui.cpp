/*
 * Wraps a career transaction in the shop front's `perform`; while the business expansion is
 * switched off, the lambda gives back a refusal before the cycle or the save is handed on.
 */
#include "screens/industry/business_careers_ui.h"

#include "rules/industry/career_transactions.h"
#include "rules/menu/release_features.h"
#include "screens/day/main.h"
#include "screens/shop/shop_front.h"

bool BusinessCareersUi::run(ShopFront& front, const std::string& system, const std::string& operation,
                            const Value& args) {
    Main& game = front.game;
    return front.perform([&]() -> std::string {
        if (!ReleaseFeatures::BUSINESS_EXPANSION) return "这项功能暂未开放。";
        return CareerTransactions::run(game.cycle, game.save_store, system, operation, args);
    });
}
