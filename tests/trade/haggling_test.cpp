/*
 * Tests haggling over the goods in the basket. CustomerSocial::offer_price answers an offer by
 * agreeing, naming a counter price or taking offence, and leaves the outcome in the customer's
 * social record, from which the quote takes an agreed total. An empty return means that the offer
 * was heard, not that it was accepted. Rounds add up over the offers and end the talk at three.
 * The helpers set up deals worth exactly 100, so amounts read as percentages.
 */
#include "base/text.h"
#include "day/first_day.h"
#include "rules/items/proficiency.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/dialogue_copy.h"
#include "trade/one_customer.h"

namespace {

using DialogueCopy::Scene;

struct Haggling : OneCustomer {
    const Value& social() const { return trading.customer()["social"]; }
    std::string line(Scene scene, Int amount = 0) const {
        return DialogueCopy::negotiate(trading.customer(), trading.mode, scene, amount);
    }
    // Somebody who sells goods for 100, and keeps some for himself.
    Edit sell_for_100(const std::string& temper, const std::string& contact = "scout_du") {
        state.cash = 1000;
        // The soap stays out of the basket, because taking all that is on offer can earn a
        // discount and the total would not be 100.
        Edit customer = serve(contact, {{"offers", List{offer("scrap", 4, 25), offer("soap", 1, 1)}}});
        customer["social"]["temper"] = temper;
        // The mode is the shop's side of the deal: it buys here. The basket then holds kinds, and
        // when selling it holds uids.
        trading.mode = "buy";
        trading.basket = Dict{{"scrap", 4}};
        return customer;
    }
    // Somebody who wants goods for 100.
    Edit buy_for_100(const std::string& temper, Int budget = 1000) {
        Edit customer = serve("linlan", {{"demand", Dict{{"household", 5}}}, {"budget", budget}});
        customer["social"]["temper"] = temper;
        trading.mode = "sell";
        // Every call puts five more soaps into the shop. The emptied basket takes just the new
        // ones, so the total stays 100 in a loop.
        trading.basket = Dict();
        trading.basket.set(add("soap", {}, 5), 5);
        return customer;
    }
};

TEST_F(Haggling, over_three_waters) {
    const Int water = add("water", {}, 1), second = add("water"), third = add("water");
    serve("ahe", {{"demand", Dict{{"water", 3}}}});
    for (Int uid : {water, second, third}) ASSERT_EQ(trading.add_to_basket(uid), "");
    EXPECT_EQ(trading.quote().total, 78);

    // 90 for 78 is too much. He complains and names 83, and the quote does not move until that is
    // accepted.
    EXPECT_EQ(CustomerSocial::offer_price(trading, 90), "");
    EXPECT_EQ(social()["speech"], (List{line(Scene::complaint), line(Scene::counter, 83)}));
    EXPECT_NE(said().text().find("83"), std::string::npos);
    EXPECT_EQ(trading.quote().total, 78) << "nothing is agreed yet";

    // With true the offer accepts his counter price, which has to match to the coin.
    EXPECT_EQ(CustomerSocial::offer_price(trading, 82, true), "反报价已失效，请重新查看货单。");
    EXPECT_EQ(CustomerSocial::offer_price(trading, 83, true), "");
    EXPECT_EQ(trading.quote().total, 83);
    // Accepting costs no round.
    EXPECT_EQ(social()["rounds"], 1);
    EXPECT_EQ(CustomerSocial::offer_price(trading, 80), DialogueCopy::line("S071", trading.customer()));

    // Any change of the goods ends the agreement. Putting the water back gives 3 x 26 = 78, not
    // 83, and the round stays used, so shuffling the basket wins no patience.
    trading.remove_one(third);
    EXPECT_EQ(trading.quote().total, 52);
    ASSERT_EQ(trading.add_to_basket(third), "");
    EXPECT_EQ(trading.quote().total, 78) << "what was agreed is forgotten";
    EXPECT_EQ(social()["rounds"], 1);
}

TEST_F(Haggling, ends_where_the_temper_says) {
    // An easy seller goes down to 70: 65 is answered with 70, 70 and 72 are taken reluctantly, 73
    // gladly. Careful ends at 80 and shrewd at 85. Buyers give less way: 112 for easy, 107 for
    // careful, 105 for shrewd. A total of 0 means that nothing is agreed, a counter of 0 that none
    // was named.
    const struct {
        const char *mode, *temper;
        Int offer;
        Scene answer;
        Int total, counter;
    } OFFERS[] = {
        {"buy", "easy", 65, Scene::counter, 0, 70},
        {"buy", "easy", 70, Scene::reluctant, 70, 0},
        {"buy", "easy", 72, Scene::reluctant, 72, 0},
        {"buy", "easy", 73, Scene::glad, 73, 0},
        {"buy", "easy", 60, Scene::counter, 0, 70},
        {"buy", "careful", 79, Scene::counter, 0, 80},
        {"buy", "shrewd", 84, Scene::counter, 0, 85},
        {"buy", "impatient", 75, Scene::reluctant, 75, 0},
        {"sell", "careful", 104, Scene::glad, 104, 0},
        {"sell", "careful", 106, Scene::reluctant, 106, 0},
        {"sell", "careful", 110, Scene::counter, 0, 107},
        {"sell", "easy", 150, Scene::counter, 0, 112},
        {"sell", "shrewd", 106, Scene::counter, 0, 105},
        {"sell", "impatient", 108, Scene::reluctant, 108, 0},
    };
    for (const auto& [mode, temper, amount, answer, total, counter] : OFFERS) {
        SCOPED_TRACE(format_text("%s, %s, %d", mode, temper, amount));
        // Serving anew for each case starts again with no rounds and no agreement.
        mode == std::string("buy") ? sell_for_100(temper) : buy_for_100(temper);
        ASSERT_EQ(trading.quote().total, 100);
        EXPECT_EQ(CustomerSocial::offer_price(trading, amount), "");
        EXPECT_EQ(said(), line(answer, counter));
        EXPECT_EQ(social()["accepted_total"], total);
        EXPECT_EQ(social()["counter"], counter);
        EXPECT_EQ(trading.quote().total, total ? total : 100);
    }
}

TEST_F(Haggling, goes_further_for_the_one_thing_he_wants) {
    const Dict soap{{"type", "custom"}, {"kind", "soap"}, {"remaining", 5}, {"premium", 0}};
    Edit customer = buy_for_100("careful");
    customer["request"] = soap;
    EXPECT_EQ(CustomerSocial::offer_price(trading, 200), "");
    // A careful buyer would stop at 107; for the thing he asked for he goes to 122. Twice the
    // price is still an offer, one more is an insult and uses up the rounds.
    EXPECT_EQ(social()["counter"], 122);
    EXPECT_EQ(CustomerSocial::offer_price(trading, 201), "");
    EXPECT_EQ(social()["rounds"], 3) << "that was an insult";
}

TEST_F(Haggling, ends_at_what_the_customer_has) {
    // The goods cost 100 and he has 90, so the quote begins with an error. Haggling down to his
    // budget is the way out, and the agreement clears the error.
    buy_for_100("careful", 90);
    EXPECT_FALSE(trading.quote().error.empty());
    EXPECT_EQ(CustomerSocial::offer_price(trading, 91), "报价超过顾客预算。");
    EXPECT_EQ(CustomerSocial::offer_price(trading, 90), "");
    EXPECT_EQ(trading.quote().error, "");
    EXPECT_EQ(trading.quote().total, 90);
}

TEST_F(Haggling, goes_further_among_friends_and_merchants) {
    sell_for_100("shrewd");
    // At 19 he is no friend yet and stops at 85. The next point makes it 83, and the merchant's
    // opening 80. These are three rounds with the same customer, so the last answer is also his
    // final one.
    relations.change_score("scout_du", 19);
    EXPECT_EQ(CustomerSocial::offer_price(trading, 70), "");
    EXPECT_EQ(social()["counter"], 85);
    relations.change_score("scout_du", 1);
    EXPECT_EQ(CustomerSocial::offer_price(trading, 70), "");
    EXPECT_EQ(social()["counter"], 83);
    state.inventories.edit("shop")["opening"] = Dict{{"id", "merchant"}};
    EXPECT_EQ(CustomerSocial::offer_price(trading, 70), "");
    EXPECT_EQ(social()["counter"], 80);

    EXPECT_EQ(social()["speech"], List{line(Scene::last_counter, 80)}) << "the third round is the last";
    // A new offer is refused after the third round even if it is better for him than his own
    // price, but that price can still be accepted.
    EXPECT_EQ(CustomerSocial::offer_price(trading, 81), "客人已经没耐心再谈了。");
    EXPECT_EQ(CustomerSocial::offer_price(trading, 80, true), "");
    EXPECT_EQ(said(), DialogueCopy::agreed(trading.customer()));
    EXPECT_EQ(trading.quote().total, 80);

    buy_for_100("easy");
    EXPECT_EQ(CustomerSocial::offer_price(trading, 120), "");
    EXPECT_EQ(social()["counter"], 114) << "15 percent, as the save counts them";
}

// A talent wins 10 of 100 over to another tenth, later 25; nobody is brought below what would insult him.
TEST_F(Haggling, goes_further_with_who_is_won_over) {
    // At level 2 the rolls 0 to 9 win and at level 8 those up to 24. The limit then drops from 70
    // to 60 and the offer is accepted at once, so no counter is named. Level 1 has no talent, and
    // even a roll of 0 ends at 70.
    const struct {
        Int level, roll, offer, counter;
    } CASES[] = {{1, 0, 60, 70}, {2, 9, 60, 0}, {2, 10, 60, 70}, {8, 24, 60, 0}, {8, 25, 60, 70}};
    for (const auto& [level, roll, amount, counter] : CASES) {
        SCOPED_TRACE(format_text("level %d, roll %d", level, roll));
        // The shop keeps points, not a level; the threshold at place level - 1 is just enough for
        // that level.
        state.inventories.edit("shop")["proficiency"] =
            Dict{{"trade", Proficiency::thresholds("trade")[static_cast<std::size_t>(level - 1)]}};
        sell_for_100("easy")["bargain"]["roll"] = roll;
        EXPECT_EQ(CustomerSocial::offer_price(trading, amount), "");
        EXPECT_EQ(social()["counter"], counter);
    }
}

// Some bear it and some walk out, the same ones after every reload.
TEST_F(Haggling, is_over_after_an_insult) {
    int left = 0;
    for (int day = 1; day <= 40; ++day) {
        // The day is what changes from pass to pass, and whether he leaves differs with it.
        // Relations start afresh so that one insult is not added to the last.
        state.day = day;
        relations = Relationships();
        // Gives him something to lose, so that the drop to 0 shows.
        relations.change_score("scout_du", 2);
        Edit customer = sell_for_100("impatient");
        customer["social"]["opening_guide"] = day > 30;
        // 60 is still a fair offer to him and 59 is not.
        EXPECT_EQ(CustomerSocial::offer_price(trading, 59), "");
        EXPECT_EQ(relations.score("scout_du"), 0);
        EXPECT_EQ(relations.reputation, 49);
        EXPECT_EQ(relations.standing("scavengers"), -1);
        const bool leaves = social()["departed"].flag();
        left += leaves;
        EXPECT_EQ(said(), line(leaves ? Scene::leaving : Scene::offended));
        // Who walks out takes the deal with him; who stays keeps the basket but hears no more
        // offers.
        EXPECT_EQ(trading.basket.empty(), leaves);
        if (leaves) {
            EXPECT_LE(day, 30) << "a friend of the first day stays";
            EXPECT_EQ(trading.quote().error, "这位客人已经走了，等下一位吧。");
        } else {
            EXPECT_EQ(CustomerSocial::offer_price(trading, 90), "客人已经没耐心再谈了。");
        }
    }
    // Only the first 30 days can make him leave. Between 11 and 27 must do so, which rules out
    // both a fixed answer and hardly any chance.
    EXPECT_GT(left, 10);
    EXPECT_LT(left, 28);
}

TEST_F(Haggling, refuses_what_can_be_no_price) {
    EXPECT_EQ(CustomerSocial::offer_price(trading, 10), "请先选好货物。");
    Edit customer = sell_for_100("easy");
    // The order costs 100. An offer of 71 is beyond the cash, while 70 is both affordable and the
    // lowest an easy seller takes.
    state.cash = 70;  // an order that is too dear can be haggled down
    EXPECT_EQ(CustomerSocial::offer_price(trading, 0), "报价至少为 1。");
    EXPECT_EQ(CustomerSocial::offer_price(trading, 71), "现金不足以支付这个报价。");
    EXPECT_EQ(CustomerSocial::offer_price(trading, 70), "");
    EXPECT_EQ(trading.quote().total, 70);
    // One more than the four he brought.
    trading.basket = Dict{{"scrap", 5}};
    EXPECT_EQ(CustomerSocial::offer_price(trading, 60), "顾客带来的货物不够了。");
    // Three rounds are the most that a record may hold.
    customer["social"]["rounds"] = 4;
    EXPECT_EQ(CustomerSocial::validate(customer["social"]), "讲价次数无效。");
    // Back to none, so that lost patience does not hide the next error.
    customer["social"]["rounds"] = 0;
    customer["offers"] = List{offer("scrap", 1, 0)};
    trading.basket = Dict{{"scrap", 1}};
    EXPECT_EQ(CustomerSocial::offer_price(trading, 1), "白送的东西，不用讲价。");
}

TEST_F(Haggling, is_cheaper_for_who_takes_it_all) {
    const List offers{offer("scrap", 2, 20), offer("soap", 2, 20), offer("salt", 2, 10),
                      offer("nails", 0, 5)};
    const auto line = [](const char* key, Int quantity, Int price) {
        return Dict{{"key", key}, {"quantity", quantity}, {"price", price}};
    };
    // This is everything he has, worth 40 + 40 + 20 = 100, and laozhou takes 12 off. The nails
    // have no units left and need not be bought.
    const List all{line("scrap", 2, 20), line("soap", 2, 20), line("salt", 2, 10)};
    // One salt stays behind, and the discount is gone.
    const List some{line("scrap", 2, 20), line("soap", 2, 20), line("salt", 1, 10)};
    const Dict laozhou{{"contact", "laozhou"}};
    EXPECT_EQ(CustomerSocial::discount(all, "buy", offers, laozhou), 12);
    EXPECT_EQ(CustomerSocial::discount(all, "sell", offers, laozhou), 0);
    EXPECT_EQ(CustomerSocial::discount(some, "buy", offers, laozhou), 0);
    // Taking all of one kind is not enough while he has others.
    EXPECT_EQ(CustomerSocial::discount(List{line("scrap", 2, 20)}, "buy", offers, laozhou), 0);
    EXPECT_EQ(CustomerSocial::discount(List{line("soap", 1, 30)}, "buy", List{offer("soap", 1, 30)},
                                       Dict{{"contact", "ahe"}}),
              1);
}

TEST_F(Haggling, is_checked_when_a_shop_is_loaded) {
    // Each entry spoils one field, by a wrong type, an unknown name or a number out of range, and
    // expects the message for that field.
    const struct {
        KeyView key;
        Value value;
        const char* error;
    } FAULTS[] = {
        {"departed", 1, "顾客离场记录无效。"},       {"speech", "……", "对白进度无效。"},
        {"speech_index", 1, "对白进度无效。"},       {"greeted", 0, "对白进度无效。"},
        {"speech", List{5}, "对白内容无效。"},       {"temper", "moody", "顾客身份或性格无效。"},
        {"faction", "cats", "顾客身份或性格无效。"}, {"rounds", -1, "讲价次数无效。"},
        {"mode", "gift", "顾客货单记录无效。"},      {"mode", 5, "顾客货单记录无效。"},
        {"lines", Dict(), "顾客货单记录无效。"},     {"last_line", 5, "顾客货单记录无效。"},
        {"counter", -1, "协商价格无效。"},           {"accepted_total", 2.5, "协商价格无效。"},
    };
    serve("ahe");
    // The untouched record has to pass first, or the errors below would prove nothing.
    EXPECT_EQ(CustomerSocial::validate(social()), "");
    EXPECT_EQ(CustomerSocial::validate(List()), "顾客对话记录无效。");
    for (const auto& [key, value, error] : FAULTS) {
        // A fresh copy each time keeps the faults from adding up.
        Value damaged = social();
        damaged.set(key, value);
        EXPECT_EQ(CustomerSocial::validate(damaged), error);
    }
}

// Who closes the game after a bad word finds the same customer, and the same bad blood.
TEST_F(FirstDay, haggling_is_saved_step_by_step) {
    Trading& trading = shop.trading;
    ASSERT_EQ(cycle.open_shop(), "");
    ASSERT_EQ(trading.add_to_basket(first("water")), "");
    // Taken before the first offer, both in memory and on disk.
    const SaveSnapshot before = cycle.snapshot();
    const std::string stored = files();
    // He has named no price yet, so there is none to accept. The refusal must change neither the
    // game nor the files.
    EXPECT_EQ(CounterActions::negotiate_price(cycle, *store, 28, true), "反报价已失效，请重新查看货单。");
    EXPECT_TRUE(cycle.snapshot() == before);
    EXPECT_EQ(files(), stored);

    // This one offends him, yet it returns no error, because the offer was heard. All three rounds
    // are gone.
    EXPECT_EQ(CounterActions::negotiate_price(cycle, *store, 40), "");
    EXPECT_EQ(trading.relationships.reputation, 49);
    EXPECT_EQ(trading.customer()["social"]["rounds"], 3);
    // What can be loaded right afterwards equals the running game, so closing it cannot undo the
    // insult.
    EXPECT_EQ(loaded(), cycle.snapshot().world());
}

}  // namespace
