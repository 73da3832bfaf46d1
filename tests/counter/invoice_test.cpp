/*
 * Opens the invoice for buying from a customer and checks that its buttons, scroll position,
 * totals and place on the screen keep up with what happens around it. Changes come from its own
 * buttons and from outside, by the sale tray, a new customer or edited offers. Opening the invoice
 * again is what shows edited offers.
 */
#include "base/text.h"
#include "counter/open_shop.h"
#include "engine/label.h"
#include "rules/trade/trading.h"
#include "screens/kit/item_drop_button.h"
#include "screens/trade/counter_sale_tray.h"
#include "screens/trade/customer_trade_ui.h"

namespace {

struct Invoice : OpenShop {
    Invoice() {
        trading().set_mode("buy");
        invoice().transaction();
    }

    CustomerTradeUi& invoice() { return front().customer_ui; }
    CustomerGoodsScroll& list() { return front().popup.scroll(); }
    // Adds twelve copies of the first offer, "more_0" to "more_11", each with an id of its own, so
    // that the list grows long enough to be scrolled by 200.
    void bring_much() {
        const Value offers = trading().customer()["offers"];
        for (int copy = 0; copy < 12; ++copy) {
            Dict more = offers[0];
            more.set("id", "more_" + std::to_string(copy));
            trading().edit_customer()["offers"].push(more);
        }
        invoice().transaction();
    }
};

}  // namespace

TEST_F(Invoice, ItsButtonsAreForTheCustomerWhomItWasMadeFor) {
    auto press_more = [&] { front().popup.find_below<Button>("More")->press(); };
    press_more();
    EXPECT_EQ(trading().basket.size(), 1);
    trading().next_customer();
    // The old invoice is still in the popup here, but its button must not fill the next customer's
    // basket.
    press_more();
    EXPECT_EQ(trading().basket.size(), 0);
}

TEST_F(Invoice, ItsListStaysWhereThePlayerHadIt) {
    bring_much();
    list().set_offset({0, 200});
    front().popup.find_below<Button>("More")->press();
    EXPECT_EQ(list().offset().y, 200);
    front().close_popup(false);
    // Closing and opening for the same customer keeps the place in the list. It goes back to the
    // top for another one.
    invoice().transaction();
    EXPECT_EQ(list().offset().y, 200);
    trading().next_customer();
    bring_much();
    EXPECT_EQ(list().offset().y, 0);
}

// Its own window doesn't cover the whole counter.
TEST_F(Invoice, ShowsWhatIsCarriedToTheCounterMeanwhile) {
    for (std::string_view category : {"food", "water"}) trading().edit_customer()["demand"][category] = 9;
    const auto total = [&] { return front().popup.find_below<Label>("TradeFinalTotal")->text(); };
    for (const char* kind : {"meal", "water"}) {
        front().sale_tray.stage(game->state.first_of(kind));
        wait(0.1);
        EXPECT_EQ(total(), format_text("整单收入\n%d", trading().quote().total));
    }
    EXPECT_EQ(trading().basket.size(), 2);
}

// A tobacconist pays less for what he deals in, also when it is still in his hand.
TEST_F(Invoice, TellsWhatWillBePaidWhileSomethingIsCarried) {
    game->state.inventories.edit("shop")["opening"]["id"] = "mechanic";
    trading().edit_customer()["offers"] =
        List{Dict{{"id", "beer"}, {"kind", "beer"}, {"quantity", 2}, {"price", 40}, {"state", Dict()}}};
    invoice().transaction();
    const auto& beer = *front().popup.find_below<ItemDropButton>("Inspect_beer");
    // The caption is made before anything is in the basket, yet has to name the price that the
    // quote gives after one press: 36 instead of the 40 asked for.
    EXPECT_EQ(beer.payload["caption"], "预购 1 件 · 合计 36");
    front().popup.find_below<Button>("More")->press();
    EXPECT_EQ(trading().quote().total, 36);
}

TEST_F(Invoice, ItStaysInSightWhenItIsOpenedAnew) {
    // The second round opens the invoice while it is already shown, and its lower edge must still
    // lie within the canvas.
    for (int time = 0; time < 2; ++time) {
        invoice().transaction();
        wait(0.1);
        EXPECT_LE(front().popup.position().y + front().popup.size().y, ShopFront::CANVAS.y);
    }
}
