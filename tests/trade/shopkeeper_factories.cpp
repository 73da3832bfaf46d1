// His cannery, if he has one: it sends him its cans, and gets meat for the next night.
#include "rules/industry/career_transactions.h"
#include "rules/industry/factory_plans.h"
#include "rules/industry/park_actions.h"
#include "shopkeeper.h"

void Shopkeeper::_run_factories() {
    constexpr Int PIECES = 5, FOR_THE_SHOP = 900;
    if (!IndustrialPark::own(_state())) return;
    const auto act = [&](const char* action, const Dict& quote) {
        _must(action, CareerTransactions::run(_cycle(), _store, "industry", action, quote));
    };
    if (!IndustrialPark::factory_info(_state(), "cannery").auto_home_delivery)
        act("auto_delivery", IndustrialPark::auto_delivery_preview(_state(), "cannery", true));
    if (_state().cash > FOR_THE_SHOP && IndustrialPark::input_available(_state(), "meat") < PIECES * 200)
        act("order_basket", IndustrialPark::basket_preview(_state(), Dict{{"meat_medium", PIECES}}));
}
