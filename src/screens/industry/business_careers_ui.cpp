#include "screens/industry/business_careers_ui.h"

#include "rules/industry/career_transactions.h"
#include "rules/menu/release_features.h"
#include "rules/trips/to_come.h"
#include "screens/day/main.h"
#include "screens/shop/shop_front.h"

bool BusinessCareersUi::run(ShopFront& front, const std::string& system, const std::string& operation,
                            const Value& args) {
    Main& game = front.game;
    const bool is_released = ReleaseFeatures::BUSINESS_EXPANSION || system == "merchant" ||
                             FreightTrade::active(game.state);  // who is on the road may come home
    return front.perform([&]() -> std::string {
        if (!is_released) return "这项功能暂未开放。";
        return CareerTransactions::run(game.cycle, game.save_store, system, operation, args);
    });
}
