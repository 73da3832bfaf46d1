#include "base/files.h"
#include "engine/player.h"
#include "rules/menu/new_shop.h"
#include "screens/day/shop_main.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/customer_trade_ui.h"

namespace {

// An open shop with 老周 at the counter, who sells as well.
struct Invoice : Player {
    Invoice() {
        Files::set_data_folder(testing::TempDir() + "invoice_" + std::to_string(getpid()));
        SaveStore store(Files::data_folder() + "opening_1");
        store.delete_shop();
        EXPECT_EQ(NewShop::open(store, "merchant", Dict()), "");
        game = &root.add<ShopMain>(store);
        EXPECT_EQ(game->cycle.open_shop(), "");
        trading().set_mode("buy");
        invoice().transaction();
    }
    ~Invoice() override { game->free(); }

    Trading& trading() { return game->trading; }
    CustomerTradeUi& invoice() { return game->front().customer_ui; }
    CustomerGoodsScroll& list() { return game->front().popup.scroll(); }
    void bring_much() {
        const Value offers = trading().customer()["offers"];
        for (int copy = 0; copy < 12; ++copy) {
            Dict more = offers[0];
            more.set("id", "more_" + std::to_string(copy));
            trading().edit_customer()["offers"].push(more);
        }
        invoice().transaction();
    }

    ShopMain* game;
};

}  // namespace

TEST_F(Invoice, ItsButtonsAreForTheCustomerWhomItWasMadeFor) {
    auto press_more = [&] { game->front().popup.find_below<Button>("More")->press(); };
    press_more();
    EXPECT_EQ(trading().basket.size(), 1);
    trading().next_customer();
    press_more();
    EXPECT_EQ(trading().basket.size(), 0);
}

TEST_F(Invoice, ItsListStaysWhereThePlayerHadIt) {
    bring_much();
    list().set_offset({0, 200});
    game->front().popup.find_below<Button>("More")->press();
    EXPECT_EQ(list().offset().y, 200);
    game->front().close_popup(false);
    invoice().transaction();
    EXPECT_EQ(list().offset().y, 200);
    trading().next_customer();
    bring_much();
    EXPECT_EQ(list().offset().y, 0);
}
