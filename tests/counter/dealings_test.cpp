// Every way of dealing with a customer, on a good day and on one when the disk is full: no money comes from
// nowhere, and the file always holds the shop that the player sees.
#include "counter/open_shop.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/trading.h"
#include "screens/trade/counter_sale_tray.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_exchange_ui.h"
#include "screens/trade/customer_service_ui.h"
#include "screens/trade/customer_speech.h"
#include "screens/trade/customer_trade_ui.h"
#include "screens/trade/shop_visitor_event_ui.h"

namespace {

// One way of dealing. The first function brings the shop to the moment before the decision and the
// second makes it. Both are plain function pointers, so the lambdas in the table can't capture
// anything and reach the shop through their argument.
struct Deal {
    const char* what;
    void (*prepare)(struct Dealings& at);
    void (*settle)(struct Dealings& at);
    bool lends = false;  // the money comes back another day
};

struct Dealings : OpenShop, testing::WithParamInterface<Deal> {
    // Gives each deal the same customer, with a known budget, an easy temper and a wish for food
    // and water, and ends his greeting so that it doesn't run into the deal.
    Dealings() {
        wait(0.1);
        Edit customer = trading().edit_customer();
        customer["contact"] = "laozhou";
        customer["budget"] = 300;
        customer["social"]["temper"] = "easy";
        for (std::string_view category : {"food", "water"}) customer["demand"][category] = 9;
        front().speech.say(List());
        wait(0.1);
    }

    // Also gets the prepared shop onto the disk, because the tests compare the file with this
    // state after a deal that failed.
    void prepare() {
        GetParam().prepare(*this);
        game->queue_save();
        wait(0.1);
    }
    Int first(const std::string& kind) { return game->state.first_of(kind); }
    void lay_out(const char* kind) { front().sale_tray.stage(first(kind)); }
    void visit(const std::string& type) {
        ShopVisitorEvents::prepare(trading().edit_customer(), type, game->state.day);
        ShopVisitorEventUi::start(front(), first("meal"));
    }
    // Cash and the customer's budget together. A sale for 30 adds 30 to one and takes 30 from the
    // other, so the sum shows money that was made up or lost.
    Int money() { return game->state.cash + trading().customer()["budget"].whole(); }
    Value seen() { return game->cycle.snapshot().world(); }
    // Opens the files anew through a second store with the same prefix, so that the answer comes
    // from the disk and not from what the running game remembers.
    Value written() { return SaveStore(game->save_store.prefix).candidates().front().snapshot->world(); }
};

const Deal DEALS[] = {
    {"sale", [](Dealings& at) { at.lay_out("meal"); },
     [](Dealings& at) { at.front().counter.confirm_trade(); }},
    {"haggling",
     [](Dealings& at) {
         at.lay_out("meal");
         at.front().customer_ui.negotiate();
     },
     [](Dealings& at) { at.front().customer_ui.send_offer(at.trading().quote().total); }},
    {"gift",
     [](Dealings& at) {
         // With a budget of 0 he has nothing to pay with when the deal is settled.
         at.trading().edit_customer()["budget"] = 0;
         at.lay_out("water");
     },
     [](Dealings& at) { at.front().counter.confirm_trade(true); }},
    {"purchase",
     [](Dealings& at) {
         at.front().customer_ui.offers();
         at.front().customer_ui.wholesale();
     },
     [](Dealings& at) { at.front().counter.confirm_trade(); }},
    {"swap",
     [](Dealings& at) {
         // The page has to be open when the preparation ends, since the settling step looks it up
         // in the popup.
         at.lay_out("meal");
         CustomerExchangeUi::start(at.front());
     },
     [](Dealings& at) { at.page<CustomerExchangeUi>("CustomerExchangeUi").commit(true); }},
    {"loan", [](Dealings& at) { at.visit("loan"); },
     [](Dealings& at) { at.page<ShopVisitorEventUi>("ShopVisitorEventUi").commit(false); }, true},
    {"alms", [](Dealings& at) { at.visit("beg"); },
     [](Dealings& at) { at.page<ShopVisitorEventUi>("ShopVisitorEventUi").commit(false); }},
    {"refusal", [](Dealings& at) { at.visit("beg"); },
     [](Dealings& at) { at.page<ShopVisitorEventUi>("ShopVisitorEventUi").commit(true); }},
    {"appointment", [](Dealings& at) { at.trading().relationships.change_score("laozhou", 20); },
     [](Dealings& at) { CustomerServiceUi::arrange(at.front(), "regular"); }},
};

}  // namespace

// The labels become parts of the test names, so they have to be unique and made of letters, digits
// or underscores.
INSTANTIATE_TEST_SUITE_P(, Dealings, testing::ValuesIn(DEALS),
                         [](const auto& deal) { return std::string(deal.param.what); });

TEST_P(Dealings, AreOnDiskAsTheyWereMade) {
    prepare();
    const Int money_before = money();
    const Value before = seen();
    GetParam().settle(*this);
    EXPECT_NE(seen(), before);
    // Read before any time passes: the deal itself must have written the cash, not a save that was
    // queued for later. The whole world is compared after the wait.
    EXPECT_EQ(written()["cash"], game->state.cash);
    wait(0.1);
    EXPECT_EQ(written(), seen());
    if (!GetParam().lends) EXPECT_EQ(money(), money_before);
}

TEST_P(Dealings, ThatCanNotBeWrittenAreNotMade) {
    prepare();
    const Value before = seen();
    const bool had_page = front().popup.visible();
    // Filled after the preparation was saved, and freed before the file is read again.
    fill_disk(true);
    GetParam().settle(*this);
    wait(0.1);
    fill_disk(false);
    EXPECT_EQ(seen(), before);
    EXPECT_EQ(written(), before);
    // A page that was open stays open, so that the player can try once more.
    EXPECT_EQ(front().popup.visible(), had_page);
}
