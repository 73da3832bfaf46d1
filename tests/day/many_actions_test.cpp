// A player who does this and that for weeks. After every step the saved shop is the shop.
#include "base/chance.h"
#include "base/text.h"
#include "first_day.h"
#include "rules/business/weekly_business.h"
#include "rules/day/explore_action.h"
#include "rules/facilities/station_actions.h"
#include "rules/shop/storage_actions.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/trading.h"

namespace {

// Plays in the shop of FirstDay. The fixed seed makes the draws the same in each run, so a step
// number in a failure message can be reached again.
struct Weeks : FirstDay {
    Random chance{20};

    // Asks for the uids anew each time, because steps add and remove items. There must be at least
    // one left.
    Int some_item() {
        const auto uids = shop.state.uids();
        return uids[static_cast<std::size_t>(chance.index(static_cast<Int>(uids.size())))];
    }
    // One step in three is at the counter. The answer is the refusal, and empty means that it was
    // done.
    std::string do_something() { return chance.index(3) == 0 ? trade() : keep_house(); }

    std::string trade() {
        Trading& desk = shop.trading;
        const Value& offers = desk.customer()["offers"];
        // Cases 0 to 5 come up once in eight each. 6 and 7 both fill the basket, so that there is
        // something to trade.
        switch (chance.index(8)) {
            case 0:
                desk.set_mode(desk.mode == "sell" ? "buy" : "sell");
                return "";
            case 1:
                desk.next_customer();
                return "";
            case 2:
                return CounterActions::negotiate_price(cycle, *store, desk.quote().total);
            case 3:
                return CounterActions::try_bargain(cycle, *store);
            case 4:
                return CounterActions::visitor_event(cycle, *store, desk.customer_id(), some_item(), false);
            case 5:
                return CounterActions::complete_trade(cycle, *store);
            default:
                if (desk.mode == "sell") return desk.add_to_basket(some_item());
                // Without offers the draw is still from one place, not from none, and the lookup
                // goes to place 0 of the empty list.
                return desk.add_to_basket(offers[chance.index(std::max<Int>(1, offers.size()))]["id"].text());
        }
    }

    std::string keep_house() {
        // Both are drawn whichever case follows, and they can be the same item: then water is
        // poured from a thing into itself.
        const Int uid = some_item(), other = some_item();
        const auto act = [&](const char* action, const Value& argument) {
            return explore_action(cycle, *store, action, argument);
        };
        // Only case 14 asks for the night: 2/3 of 1/16 is one step in 24, so about 25 times in 600
        // steps. Some of those are refused, hence the modest limit of 10 days below.
        switch (chance.index(16)) {
            case 0:
                return StorageActions::rotate_item(cycle, *store, uid);
            case 1:
                return StorageActions::split_item(cycle, *store, uid, 1);
            case 2:
                return StorageActions::organize_shop(cycle, *store);
            case 3:
                return StorageActions::collect_storage(cycle, *store, shop.state.inner_id(uid)).error;
            case 4:
                return act("set_box_number", Dict{{"uid", uid}, {"number", std::to_string(uid)}});
            case 5:
                return act("unload_bag", Dict{{"bag", uid}, {"all", true}});
            case 6:
                return act("pour_water", Dict{{"source", uid}, {"target", other}, {"amount", 300}});
            case 7:
                return act("quick_butcher", uid);
            case 8:
                return act("armor", uid);
            case 9:
                return act("eat", uid);
            case 10:
                return act("unlock_item", uid);
            case 11:
                return StationActions::configure_night_supply(cycle, *store, uid, true, chance.index(99));
            case 12:
                return cycle.open_shop();
            case 13:
                return cycle.close_shop();
            case 14:
                return cycle.finish_day(*store);
            default:
                return shop.state.move_item(uid, "shop", Cell(chance.index(6), chance.index(6)), false);
        }
    }
};

TEST_F(Weeks, every_step_leaves_a_shop_that_comes_back_the_same) {
    Int done = 0;
    for (int step = 0; step < 600; ++step) {
        const SaveSnapshot before = cycle.snapshot();
        const std::string refusal = do_something();
        const SaveSnapshot now = cycle.snapshot();
        // A refusal has to leave the world as it was, so a rule must check before it changes
        // anything.
        if (refusal.empty())
            ++done;
        else
            ASSERT_TRUE(now == before) << refusal << " changed something";
        ASSERT_EQ(now.error(), "") << "at step " << step;
        Shop copy;
        // Restored into a new shop, where nothing of the played one can stand in for what the save
        // lacks.
        ASSERT_EQ(copy.cycle.restore(SaveSnapshot(now.world())), "");
        const Value again = copy.cycle.snapshot().world();
        for (const auto& [key, value] : now.world().dict())
            ASSERT_TRUE(again[key] == value) << "at step " << step << " " << to_text(value) << "\nbecame\n"
                                             << to_text(again[key]);
        // No step here pays the rent. A week that has ended or has something due is replaced by a
        // fresh one, or the later steps would run in a shop that is closing.
        if (cycle.weekly().ended() || cycle.weekly().total() > 0)
            cycle.weekly().record = WeeklyBusiness::fresh(shop.state.day + 7);
    }
    // Without these two limits the test would also pass if nearly every step were refused.
    EXPECT_GT(done, 100);
    EXPECT_GT(shop.state.day, 10);
}

}  // namespace
