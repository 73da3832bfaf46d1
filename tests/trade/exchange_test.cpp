/*
 * Tests swaps at the counter, where goods go both ways and cash covers the difference.
 * CustomerExchange::quote works out totals, payment and errors, and CustomerExchange::confirm
 * carries the deal out or returns the error. The customer's shortfall is let off when the last
 * argument of confirm is true. Later tests reach the same rules through trading.confirm, where an
 * agreed price or a won bargain comes in.
 */
#include "base/text.h"
#include "rules/trade/customer_exchange.h"
#include "trade/one_customer.h"

namespace {

// The customer wants soap, worth 20 a piece, and has rope for 25.
struct Exchange : OneCustomer {
    // Nobody is served yet; one test needs the empty counter.
    Exchange() {
        soap = add("soap", {}, 5);
        state.cash = 100;
    }
    Edit serve_swapper(Int budget, const std::string& contact = "laozhou") {
        return serve(
            contact,
            {{"budget", budget}, {"demand", Dict{{"household", 9}}}, {"offers", List{offer("rope", 3, 25)}}});
    }
    // Our goods are named by the uid of the item, his by their kind. Mixing the two up is an error
    // that a test below provokes on purpose.
    Dict give(Int units) const {
        Dict goods;
        goods.set(soap, units);
        return goods;
    }
    Dict take(Int units) const { return {{"rope", units}}; }

    Int soap = 0;
};

TEST_F(Exchange, lets_a_poor_customer_off_the_rest) {
    const Edit customer = serve_swapper(10);
    // Two soaps make 40 and the rope 25, so he owes 15. He has 10, which leaves 5 short.
    const ExchangeQuote quote = CustomerExchange::quote(trading, give(2), take(1));
    EXPECT_EQ(quote.error, "客人现金不足，可以减少物品或接受让利。");
    EXPECT_EQ(quote.give_total, 40);
    EXPECT_EQ(quote.take_total, 25);
    EXPECT_EQ(quote.receive, 10);
    EXPECT_EQ(quote.pay, 0);
    EXPECT_EQ(quote.shortfall, 5);
    // Without the consent in the last argument nothing may move.
    EXPECT_EQ(CustomerExchange::confirm(trading, give(2), take(1)), quote.error);
    EXPECT_EQ(quantity(soap), 5);

    // Now the missing 5 are waived: he pays his 10, and goods, demand and stock change together.
    EXPECT_EQ(CustomerExchange::confirm(trading, give(2), take(1), true), "");
    EXPECT_EQ(state.cash, 110);
    EXPECT_EQ(customer["budget"], 0);
    EXPECT_EQ(customer["demand"]["household"], 7);
    EXPECT_EQ(customer["offers"][0]["quantity"], 2);
    EXPECT_EQ(quantity(soap), 3);
    EXPECT_EQ(count("rope"), 1);
    EXPECT_EQ(relations.score("laozhou"), 3) << "two for the sale, one for the help";
}

TEST_F(Exchange, costs_the_difference) {
    const Edit customer = serve_swapper(10);
    // Two ropes cost 50 against 40 for the soap. The shop owes 10, so 9 is one too few and 10 just
    // enough; the money goes into his budget.
    state.cash = 9;
    EXPECT_EQ(CustomerExchange::confirm(trading, give(2), take(2)), "你的现金不够补差价。");
    state.cash = 10;
    EXPECT_EQ(CustomerExchange::confirm(trading, give(2), take(2)), "");
    EXPECT_EQ(state.cash, 0);
    EXPECT_EQ(customer["budget"], 20);
}

TEST_F(Exchange, refuses_what_is_no_swap) {
    // The fixture has served nobody so far.
    EXPECT_EQ(CustomerExchange::quote(trading, give(1), take(1)).error, "客人已经离开了。");
    serve_swapper(500);
    const Dict nothing, by_name{{"soap", 1}};
    // Wrong keys come first on each side: a kind for our goods, a uid for his. Then come zero
    // units, and one more than there is, 6 of 5 soaps and 4 of 3 ropes.
    const struct {
        Dict give, take;
        const char* error;
    } GOODS[] = {
        {nothing, nothing, "先选好要交换的物品。"},  {by_name, nothing, "我方物品数量无效。"},
        {give(0), nothing, "我方物品数量无效。"},    {nothing, give(1), "客人物品数量无效。"},
        {nothing, take(0), "客人物品数量无效。"},    {give(6), nothing, "库存没这么多了，少拿一些吧。"},
        {nothing, take(4), "顾客带来的货物不够了。"}};
    for (const auto& [ours, his, error] : GOODS)
        EXPECT_EQ(CustomerExchange::quote(trading, ours, his).error, error);
}

TEST_F(Exchange, is_not_for_everybody) {
    int willing = 0;
    // Whether somebody swaps depends on his id. About two thirds of these 300 should, give or take
    // 30.
    for (int number = 0; number < 300; ++number)
        willing += CustomerExchange::willing(Dict{{"id", format_text("%d_0", number)}, {"contact", "ahe"}});
    EXPECT_NEAR(willing, 200, 30);

    // The id grows until it belongs to somebody who refuses. Plain sales and purchases must still
    // work with him.
    Edit customer = serve_swapper(500, "linlan");
    while (CustomerExchange::willing(customer)) customer["id"] = customer["id"].text() + "x";
    EXPECT_EQ(CustomerExchange::quote(trading, give(1), take(1)).error, "这位客人暂时只接受现金交易。");
    EXPECT_EQ(CustomerExchange::quote(trading, give(1), {}).error, "");
    EXPECT_EQ(CustomerExchange::quote(trading, {}, take(1)).error, "");
}

TEST_F(Exchange, needs_room_for_what_comes) {
    serve_swapper(500);
    // Soap, rope and nails fill the three cells. One more rope fits on the four there, two do not,
    // and giving one soap of five frees no cell.
    state.inventories.edit("shop")["size"] = Cell(3, 1);
    add("rope", {}, 4);
    add("nails");
    // Copies from before the attempt, to show that a refused swap leaves goods and customers as
    // they were.
    const Value items = state.items(), customers = trading.customers;
    EXPECT_EQ(CustomerExchange::confirm(trading, give(1), take(2)), "店铺放不下换来的物品，先整理空间。");
    EXPECT_EQ(state.items(), items);
    EXPECT_EQ(trading.customers, customers);
    EXPECT_EQ(state.cash, 100);

    EXPECT_EQ(CustomerExchange::confirm(trading, give(1), take(1)), "") << "it fits on the others";
    // The last four soaps leave their cell, so the ropes have room: 4 + 1 + 2 = 7.
    EXPECT_EQ(CustomerExchange::confirm(trading, give(4), take(2)), "") << "what goes makes room";
    EXPECT_EQ(count("rope"), 7);
}

// An agreed price counts for a sale, but not when something else comes into it.
TEST_F(Exchange, closes_a_sale_that_the_customer_cannot_pay) {
    Edit customer = serve_swapper(90);
    customer["social"]["temper"] = "careful";
    ASSERT_EQ(trading.add_to_basket(soap, 5, true), "");
    ASSERT_EQ(CustomerSocial::offer_price(trading, 90), "");
    // He becomes poorer after the price is settled. The agreed 90 still holds for the soap alone,
    // but with a rope in return it is 100 again.
    customer["budget"] = 30;
    EXPECT_EQ(CustomerExchange::quote(trading, give(5), take(1)).give_total, 100);
    EXPECT_EQ(CustomerExchange::quote(trading, give(5), {}).give_total, 90);
    // He hands over the 30 he has and the rest is waived.
    EXPECT_EQ(trading.confirm("shop", GameState::NO_CELL, "", true), "");
    EXPECT_EQ(state.cash, 130);
    EXPECT_FALSE(state.has_item(soap));
    EXPECT_TRUE(trading.basket.empty());
    EXPECT_EQ(relations.contacts["laozhou"]["help_value"], 30);
}

// A won bargain is good for one deal, however the deal is closed.
TEST_F(Exchange, uses_up_a_won_bargain) {
    Edit customer = serve_swapper(150);
    // A roll of 0 wins the bargain.
    customer["bargain"]["roll"] = 0;
    ASSERT_EQ(trading.add_to_basket(soap, 2, true), "");
    ASSERT_EQ(trading.resolve_bargain(), "");
    // The budget falls after the win, so the deal closes with all he has, 40, and the cash ends at
    // 140.
    customer["budget"] = 40;
    EXPECT_EQ(trading.confirm("shop", GameState::NO_CELL, "", true), "");
    EXPECT_EQ(state.cash, 140);
    ASSERT_EQ(trading.add_to_basket(soap, 2, true), "");
    // He has money again, so the refusal below can come only from the bargain being spent.
    customer["budget"] = 150;
    EXPECT_EQ(trading.set_price_tier("favorable"),
              "请先为这批货争取更优价格；已接受的报价仅用于原货单一次。");
}

TEST_F(Exchange, serves_an_appointment) {
    Edit customer = serve_swapper(500);
    // The request and the entry in visits describe the same appointment. Handing over both pieces
    // settles the request and removes the entry, whose interval is 0.
    customer["request"] = Dict{{"type", "custom"}, {"kind", "soap"},    {"remaining", 2},
                               {"premium", 0},     {"origin", "visit"}, {"due", 1}};
    relations.visits.set(
        "laozhou", Dict{{"kind", "soap"}, {"quantity", 2}, {"premium", 0}, {"due", 1}, {"interval", 0}});
    EXPECT_EQ(CustomerExchange::confirm(trading, give(2), take(1)), "");
    EXPECT_TRUE(relations.visits.empty());
    EXPECT_EQ(relations.score("laozhou"), 4);
    EXPECT_EQ(relations.standing("scavengers"), 1);
}

}  // namespace
