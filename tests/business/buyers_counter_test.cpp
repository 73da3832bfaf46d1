#include "counter/open_shop.h"
#include "engine/label.h"
#include "rules/business/business_actions.h"
#include "rules/business/weekly_business.h"
#include "rules/trade/trading.h"
#include "screens/business/merchant_invoice.h"
#include "screens/business/weekly_merchant.h"
#include "screens/trade/counter_trade.h"

using Change = WeeklyMerchant::Change;

struct BuyersCounter : ClosedShop {
    // The rent is put off when it falls due.
    void serve_all_on(Int day) {
        while (game->state.day < day) {
            const Dict due{{"revision", game->cycle.weekly().record["revision"]}};
            if (game->cycle.weekly().can_defer())
                EXPECT_EQ(BusinessActions::weekly_action(game->cycle, game->save_store, "defer", due), "");
            EXPECT_EQ(game->cycle.finish_day(game->save_store), "");
        }
        EXPECT_EQ(game->cycle.open_shop(), "");
        trading().customers = List();
    }
    void meet() {
        serve_all_on(6);
        wait(2);  // he walks in
        ASSERT_TRUE(merchant().counter_active());
        wait(4);
        merchant().take_as_heard();
        front().refresh();
    }
    void open_invoice() {
        MerchantInvoice::show_batch(front());
        wait(0.1);
    }
    WeeklyMerchant& merchant() { return front().merchant; }
    GameState& state() { return game->state; }
    std::string toast() { return root.find_below<Label>("ShopHint")->text(); }
};

TEST_F(BuyersCounter, stacks_that_are_alike_are_one_line_of_his_list) {
    meet();
    const Int one = state().first_of("biscuit");
    Int other = 0, stock = 0;
    for (const Value& item : state().contents("shop"))
        if (item["kind"] == "biscuit") {
            other = item["uid"].whole();
            stock += item["quantity"].whole();
        }
    ASSERT_NE(one, other);
    EXPECT_TRUE(merchant().stage(other));
    ASSERT_EQ(merchant().grouped_lines().size(), 1U);
    EXPECT_EQ(merchant().grouped_lines()[0].key, other);
    merchant().change_quantity(other, Change::plus);
    EXPECT_EQ(merchant().sale_basket()[one], 1);
    merchant().change_quantity(one, Change::all);
    EXPECT_EQ(merchant().grouped_lines()[0].quantity, stock);
    EXPECT_FALSE(merchant().stage(one));
    EXPECT_EQ(toast(), "库存数量不足。");
    merchant().change_quantity(one, Change::remove);
    EXPECT_TRUE(merchant().sale_basket().empty());

    state().toggle_lock(one);
    EXPECT_FALSE(merchant().stage(one));
    merchant().change_quantity(other, Change::all);
    EXPECT_FALSE(merchant().sale_basket().has(one));
}

TEST_F(BuyersCounter, whatever_sends_him_away_empties_his_list) {
    const std::function<void()> ways[] = {
        [&] { game->cycle.close_shop(); },
        [&] { trading().customers = List{Dict{{"id", "6_9"}, {"contact", "ahe"}}}; },
        [&] { state().day = 5; },
    };
    meet();
    for (const auto& way : ways) {
        const Int day = state().day;
        EXPECT_TRUE(merchant().stage(state().first_of("biscuit")));
        open_invoice();
        way();
        game->refresh();
        wait(0.1);
        EXPECT_FALSE(merchant().counter_active());
        EXPECT_TRUE(merchant().sale_basket().empty());
        EXPECT_FALSE(front().popup.visible());
        state().day = day;
        game->cycle.phase = "open";
        trading().customers = List();
        merchant().show_merchant();
        wait(6);
    }
}

TEST_F(BuyersCounter, nothing_is_sold_on_an_invoice_that_has_changed) {
    meet();
    const Int sold = state().first_of("biscuit"), cash = state().cash;
    EXPECT_TRUE(merchant().stage(sold));
    const Dict quote = game->cycle.weekly().sale_batch_preview(merchant().sale_basket());
    EXPECT_TRUE(merchant().stage(state().first_of("meal")));
    merchant().sell(quote);
    EXPECT_EQ(toast(), "收货单已变化，请重新核对。");

    open_invoice();
    state().erase_item(sold);
    game->refresh();
    wait(0.1);
    EXPECT_FALSE(page<TouchActionButton>("ConfirmSale").enabled());
    EXPECT_EQ(state().cash, cash);
    merchant().change_quantity(sold, Change::remove);
    game->refresh();
    wait(0.1);
    EXPECT_TRUE(page<TouchActionButton>("ConfirmSale").enabled());

    fill_disk(true);
    page<TouchActionButton>("ConfirmSale").pressed();
    EXPECT_EQ(state().cash, cash);
    EXPECT_EQ(merchant().sale_basket().size(), 1);
    fill_disk(false);
    page<TouchActionButton>("ConfirmSale").pressed();
    EXPECT_GT(state().cash, cash);
    EXPECT_TRUE(merchant().sale_basket().empty());
    EXPECT_TRUE(merchant().counter_active());
}

// Sent off, he comes again when he is called, and after the last customer when that is too early.
TEST_F(BuyersCounter, comes_after_the_landlord_on_the_last_day_of_grace) {
    serve_all_on(14);
    wait(3);
    EXPECT_FALSE(merchant().counter_active());
    EXPECT_TRUE(merchant().is_expected());
    front().close_popup();
    wait(3);
    EXPECT_TRUE(merchant().counter_active());
    merchant().leave_counter();
    wait(3);
    EXPECT_FALSE(merchant().counter_active());

    trading().customers = List{Dict{{"id", "14_0"}, {"contact", "ahe"}}};
    merchant().show_merchant();
    EXPECT_EQ(toast(), "先接待完今天的顾客，罗老板会在最后来收货。");
    wait(3);
    EXPECT_FALSE(merchant().counter_active());
    trading().customers = List();
    game->refresh();
    wait(3);
    EXPECT_TRUE(merchant().counter_active());
}
