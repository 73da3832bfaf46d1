// What one puts on show in the evening decides who comes in the morning.
#include "day/first_day.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/trading.h"

namespace {

// Plays an evening and the next morning with the real day cycle. The two helpers check their own
// steps, since a day that does not close would spoil all that follows.
struct GoodsOnShow : FirstDay {
    Int add(const std::string& kind, const std::string& inventory) {
        const Int uid = shop.state.add_item(kind, inventory, shop.state.first_space(kind, inventory));
        // An ASSERT cannot stand here, as it returns without a value.
        EXPECT_GT(uid, 0) << kind << " finds no place in " << inventory;
        return uid;
    }
    void end_day() {
        // Closing needs an open shop, so a morning is opened first.
        if (cycle.phase == "morning") ASSERT_EQ(cycle.open_shop(), "");
        ASSERT_EQ(cycle.close_shop(), "");
        ASSERT_EQ(cycle.finish_day(*store), "");
    }
};

TEST_F(GoodsOnShow, one_boiled_egg_brings_the_man_who_loves_them) {
    GameState& state = shop.state;
    Trading& trading = shop.trading;
    const Int showcase = add("showcase", "shop");
    // This egg lies inside the showcase and draws him; the six in the shop are for sale.
    add("boiled_egg", state.inner_id(showcase));
    List eggs;
    for (int egg = 0; egg < 6; ++egg) eggs.push(add("boiled_egg", "shop"));
    end_day();

    ASSERT_EQ(cycle.open_shop(), "");
    while (!trading.customer().empty() && trading.contact_id() != "egg_god") trading.next_customer();
    EXPECT_EQ(trading.customer()["name"], "水煮蛋爱好者 · 蛋神");
    EXPECT_EQ(trading.customer()["request"]["remaining"], 6);
    const Int cash = state.cash;
    // He pays double, 140 for 70, and six eggs use up his whole request.
    for (const Value& egg : eggs.list()) {
        EXPECT_EQ(trading.sell_price(state.item(egg.whole())), 140);  // an egg is worth 70
        EXPECT_EQ(trading.add_to_basket(egg), "");
    }
    ASSERT_EQ(CounterActions::complete_trade(cycle, *store), "");
    EXPECT_EQ(state.cash, cash + 6 * 140);
    EXPECT_EQ(trading.customer()["request"]["remaining"], 0);
}

}  // namespace
