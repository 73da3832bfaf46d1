#include "screens/industry/business_careers_ui.h"

#include "rules/industry/career_transactions.h"
#include "screens/day/main.h"
#include "screens/shop/shop_front.h"

bool BusinessCareersUi::run(ShopFront& front, const std::string& system, const std::string& operation,
                            const Value& args) {
    Main& game = front.game;
    return front.perform(
        [&] { return CareerTransactions::run(game.cycle, game.save_store, system, operation, args); });
}
