// The counter on a shop's first days.
#include "rules/trade/trading.h"

#include "day/first_day.h"
#include "rules/trade/counter_actions.h"

namespace {

// Both are references into the shop, so they show each change that the cycle makes.
struct Counter : FirstDay {
    Trading& trading = shop.trading;
    GameState& state = shop.state;

    Int units_wanted(const std::string& category) { return trading.customer()["demand"][category].whole(); }
};

// Follows one sale through basket, quote and payment: one of the three bottles wanted is sold, so
// two remain. The assertions at the start stop the test early if the first customer isn't the
// expected one.
TEST_F(Counter, sells_the_first_bottle_of_water) {
    ASSERT_EQ(cycle.open_shop(), "");
    ASSERT_EQ(trading.customers.size(), 2);
    ASSERT_EQ(trading.contact_id(), "ahe");
    ASSERT_EQ(units_wanted("water"), 3);

    EXPECT_EQ(trading.add_to_basket(first("water")), "");
    EXPECT_EQ(trading.quote().total, 26);
    EXPECT_EQ(CounterActions::complete_trade(cycle, *store), "");
    EXPECT_EQ(state.cash, 176);
    EXPECT_EQ(units_wanted("water"), 2);
    EXPECT_EQ(trading.relationships.score("ahe"), 2);
    EXPECT_EQ(trading.relationships.reputation, 51);

    trading.next_customer();
    EXPECT_EQ(state.minute, 510);
    EXPECT_EQ(trading.customer_index, 1);
    const Value second = trading.customer();
    // Saved with the second customer at the counter; a separate shop has to load the same customer
    // and the score from the first sale.
    ASSERT_EQ(store->write(cycle.snapshot().world()), "");
    Shop again;
    ASSERT_EQ(again.cycle.load_from(*store), "");
    EXPECT_EQ(again.trading.customer(), second);
    EXPECT_EQ(again.trading.relationships.score("ahe"), 2);
}

}  // namespace
