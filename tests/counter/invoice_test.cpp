#include "counter/open_shop.h"
#include "screens/trade/customer_trade_ui.h"

namespace {

struct Invoice : OpenShop {
    Invoice() {
        trading().set_mode("buy");
        invoice().transaction();
    }

    CustomerTradeUi& invoice() { return front().customer_ui; }
    CustomerGoodsScroll& list() { return front().popup.scroll(); }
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
    press_more();
    EXPECT_EQ(trading().basket.size(), 0);
}

TEST_F(Invoice, ItsListStaysWhereThePlayerHadIt) {
    bring_much();
    list().set_offset({0, 200});
    front().popup.find_below<Button>("More")->press();
    EXPECT_EQ(list().offset().y, 200);
    front().close_popup(false);
    invoice().transaction();
    EXPECT_EQ(list().offset().y, 200);
    trading().next_customer();
    bring_much();
    EXPECT_EQ(list().offset().y, 0);
}
