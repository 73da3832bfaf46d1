// Shops as players have them: whatever is added to the game, each of them opens.
#include "base/content.h"
#include "base/files.h"
#include "base/stored_form.h"
#include "base/temporary_folder.h"
#include "rich_shop.h"
#include "rules/business/business_actions.h"
#include "rules/business/phone_orders.h"
#include "rules/day/start_up.h"
#include "rules/trade/counter_actions.h"

namespace {

// In tests/day/saves/. Each version that goes out to players adds one: name it here, and the test writes it.
// "crowded" is from before stacks had today's sizes, and full of them: bicycle, truck, feeder and bins, sign
// and warehouse. Such stacks also lie on the ground in the town, and were promised to the older factory.
constexpr const char* SAVES[] = {"first", "crowded"};

// He takes along what lies before him in the town, and then keeps his shop for a week.
void live_a_week(DayCycle& cycle) {
    const TemporaryFolder folder;
    SaveStore store(folder.path + "opening_old");
    cycle.trading.clear_basket();
    cycle.state.cash = 20000;  // for the rent
    Exploration& outing = cycle.exploration();
    for (Int find = 0; cycle.is_away() && find < outing.record["pending"].size(); ++find) {
        while (outing.record["pending"][find]["quantity"].whole() > 0) ASSERT_EQ(outing.collect(find), "");
    }
    if (cycle.is_away()) ASSERT_EQ(outing.return_home(), "");
    for (Int day = 0; day < 7; ++day) {
        std::vector<Int> parcels;
        for (const Value& parcel : cycle.phone_orders().delivered()) parcels.push_back(parcel["id"].whole());
        if (!parcels.empty()) ASSERT_EQ(cycle.phone_orders().store_away(store, parcels), "");
        ASSERT_EQ(cycle.open_shop(), "");
        while (!cycle.trading.customer().is_nothing()) {
            if (cycle.trading.customer()["request"]["item_uid"].whole() > 0)
                ASSERT_EQ(CounterActions::return_unrepaired(cycle, store, cycle.trading.customer_id()), "");
            cycle.trading.next_customer();
        }
        ASSERT_EQ(cycle.close_shop(), "");
        const WeeklyBusiness& weekly = cycle.weekly();
        const Dict rent{{"amount", weekly.total()}, {"revision", weekly.record["revision"]}};
        if (weekly.total() > 0) ASSERT_EQ(BusinessActions::weekly_action(cycle, store, "pay", rent), "");
        ASSERT_EQ(cycle.finish_day(store), "");
    }
}

TEST(OldSaves, open_and_go_on) {
    for (const std::string name : SAVES) {
        SCOPED_TRACE(name);
        const std::string file = "tests/day/saves/" + name + ".save", path = Content::folder() + file;
        if (Files::is_missing(path)) {
            const std::string today = to_stored(RichShop().cycle.snapshot().world());
            ASSERT_EQ(Files::write(path, today), Files::Written::done) << path;
            ADD_FAILURE() << "A shop of today has been written to " << file << ". Commit it.";
        }
        Shop shop;
        const Value saved = from_stored(Files::read(path).value()).value();
        ASSERT_EQ(shop.cycle.restore(SaveSnapshot(saved)), "")
            << "Players with a save like " << file << " would read this and lose their shop.\n"
            << "It has nothing of what is new: let the checks pass a save without it. If no player has this "
            << "version yet, you may delete the file instead, and the test writes it anew.";
        EXPECT_EQ(StartUp::bring_up_to_date(shop.cycle), "");
        EXPECT_EQ(shop.cycle.snapshot().error(), "");
        live_a_week(shop.cycle);
    }
}

}  // namespace
