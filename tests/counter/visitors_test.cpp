// What no story can set up: a shop of old, and somebody who takes only cash.
#include "counter/open_shop.h"
#include "rules/trade/customer_exchange.h"
#include "rules/trade/trading.h"
#include "screens/trade/counter_sale_tray.h"
#include "screens/trade/customer_exchange_ui.h"
#include "screens/trade/customer_service_ui.h"
#include "screens/trade/customer_trade_ui.h"

using Visitors = OpenShop;

TEST_F(Visitors, TakeBackWhatTheyOnceLeftToBeRepaired) {
    GameState& state = game->state;
    const Int bench = state.add_item("repair_bench", "shop", {7, 5});
    // The knife lies in the bench's own inner grid, locked and with an owner, as a repair in
    // progress would leave it.
    const Int knife = state.add_item("small_knife", state.item(bench)["inner"], {0, 0});
    state.edit_item(knife)["state"] =
        Dict{{"durability", 40}, {"locked", true}, {"repair_owner", "somebody else"}};
    const auto last_line = [&] { return trading().customer()["social"]["speech"][0].text(); };

    wait(0.1);  // he says hello
    // The owner is somebody else, so the customer present gets a refusal and the knife stays.
    CustomerServiceUi::return_item(front(), knife);
    EXPECT_EQ(last_line(), "没有待交还的客人装备。");
    EXPECT_TRUE(state.has_item(knife));

    // Now the owner is the customer at the counter, and the request below names the knife by its
    // uid, so the button can hand it back.
    state.edit_item(knife)["state"]["repair_owner"] = trading().customer_id();
    trading().edit_customer()["request"] =
        Dict{{"type", "repair"}, {"kind", "small_knife"}, {"durability", 40}, {"base_fee", 5},
             {"agreed_fee", 6},  {"done", false},         {"item_uid", knife}};
    front().customer_ui.customer();
    front().popup.find_below<Button>("ReturnLegacyRepair")->press();
    EXPECT_FALSE(state.has_item(knife));
    EXPECT_FALSE(front().popup.visible());
    EXPECT_EQ(last_line(), "装备我拿回去了，咱们继续买卖其他东西。");
}

TEST_F(Visitors, WhoTakesOnlyCashLeavesTheCounterAsItIs) {
    Edit customer = trading().edit_customer();
    customer["contact"] = "ahe";
    // Whether he is willing to swap depends on his id, so "1_0", "1_1" and so on are tried until
    // one is found that refuses.
    for (Int number = 0; CustomerExchange::willing(customer); ++number)
        customer["id"] = "1_" + std::to_string(number);
    // One piece of uid 4 is put into the basket directly, and the refused swap must neither open a
    // page nor clear it.
    trading().basket = Dict{{4, 1}};
    CustomerExchangeUi::start(front());
    EXPECT_FALSE(front().popup.visible());
    EXPECT_EQ(trading().basket.size(), 1);
}

TEST_F(Visitors, AreNotGivenEmptyBottlesForTheWaterTheyAskFor) {
    Edit customer = trading().edit_customer();
    customer["request"] =
        Dict{{"type", "custom"}, {"kind", "water_500ml"}, {"remaining", 2}, {"premium", 30}};
    customer["demand"] = Dict{{"water", 2}, {"household", 2}};
    GameState& state = game->state;
    const auto bottle = [&](Int volume) {
        return state.add_item("water_500ml", "shop", state.first_space("water_500ml", "shop"), 1,
                              Dict{{"liquid_ml", volume}});
    };
    // The empty bottle is added first, so simply taking the first one of its kind would be
    // noticed.
    bottle(0);
    const Int full = bottle(500);
    CustomerServiceUi::select_custom(front());
    // Two are still wanted, but the basket gets the one bottle that has water in it, and the empty
    // one doesn't make up the number.
    EXPECT_EQ(trading().basket, (Dict{{full, 1}}));
}

// Goods can be carried past the dialog to the counter, which then sells again.
TEST_F(Visitors, HearTheButtonsOfASwapWhateverElseIsLaidOut) {
    trading().edit_customer()["contact"] = "laozhou";
    trading().edit_customer()["demand"]["food"] = 9;
    trading().set_mode("buy");
    CustomerExchangeUi::start(front());
    front().sale_tray.stage(game->state.first_of("meal"));
    // Laying out the meal has turned the mode from buying to selling behind the open page, whose
    // button must answer all the same and show its tick.
    EXPECT_EQ(trading().mode, "sell");
    front().popup.find_below<Button>("ExchangeTake")->press();
    EXPECT_TRUE(front().popup.find_below<Button>("ExchangeTake")->caption().ends_with("✓"));
}
