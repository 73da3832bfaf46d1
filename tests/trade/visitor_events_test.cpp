// Customers without money: what they ask for, what settles it, and what they remember.
#include "items/empty_shop.h"
#include "rules/day/day_cycle.h"
#include "rules/items/item_catalog.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/husbandry.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/trading.h"

namespace {

// The cycle is built from the three members above it, so it has to be declared after them.
struct Visitor : EmptyShop {
    Trading trading{state};
    Husbandry husbandry{state};
    Farming farming{state};
    DayCycle cycle{state, trading, husbandry, farming};

    // Replaces the whole queue with one fresh customer and gives him the event. The number goes
    // into his id, which is how the barter tests get different deals; relationships and cash carry
    // over from earlier visits.
    void comes(const std::string& type, Int number = 0) {
        trading.customers = List{Dict{{"id", "5_" + std::to_string(number)},
                                      {"contact", "worker_xu"},
                                      {"social", Dict()},
                                      {"budget", 70}}};
        trading.customer_index = 0;
        ShopVisitorEvents::prepare(trading.edit_customer(), type, state.day);
        EXPECT_TRUE(ShopVisitorEvents::active(trading.customer()));
        EXPECT_EQ(ShopVisitorEvents::validate(trading.customer()), "");
    }
    // Uid 0 stands for no item, which is enough for a loan; begging and barter need the uid of
    // what is handed over.
    std::string accept(Int uid = 0) { return ShopVisitorEvents::resolve(cycle, uid, false); }
    std::string decline() { return ShopVisitorEvents::resolve(cycle, 0, true); }
    // Somebody who wants this in exchange.
    void comes_to_swap(const std::string& need) {
        // Tries one id after another until the deal asks for this need. It ends only if some id
        // yields it, so pass only needs that a barter can have.
        Int number = 0;
        do comes("barter", ++number);
        while (ShopVisitorEvents::terms(trading.customer()).need != need);
    }
};

constexpr const char* UNFIT = "请选择一份符合客人需求、未留用且可用的物品。";

// A refusal leaves the event open, so the same beggar can be offered one thing after another until
// the apple is accepted. Locked goods, goods in the showcase and fish in the catch or the aquarium
// are refused, although they can be eaten.
TEST_F(Visitor, who_begs_takes_one_portion_of_what_can_be_eaten) {
    comes("beg");
    const Int apples = add("apple", {}, 1), kept = add("biscuit", Dict{{"locked", true}});
    EXPECT_EQ(accept(kept), UNFIT);
    EXPECT_EQ(accept(add("soap")), UNFIT);
    EXPECT_EQ(accept(add_into(add("showcase"), "apple")), UNFIT);
    for (const char* grid : {"fishing_catch", "aquarium"}) {
        add_grid(grid, Cell(4, 4));
        EXPECT_EQ(accept(add("fresh_fish", Dict{{"species_id", "crucian"}, {"fish_mass_g", 300}}, 1, grid)),
                  UNFIT)
            << grid;
    }
    EXPECT_EQ(accept(apples), "");
    EXPECT_FALSE(state.has_item(apples));
    EXPECT_EQ(trading.relationships.score("worker_xu"), 3);
    // The event is settled, and that is reported before the missing apple is noticed.
    EXPECT_EQ(accept(apples), "这件事已经处理过了。");
}

// Lent on day 5 and due on day 8: day 7 brings nothing, day 8 brings the 20, and day 9 doesn't pay
// them again.
TEST_F(Visitor, brings_a_loan_back_after_three_days) {
    state.day = 5;
    state.cash = 20;
    comes("loan");
    EXPECT_EQ(accept(), "");
    EXPECT_EQ(state.cash, 0);
    // The first loan has taken all the cash, so this one is refused. It must leave no debt behind,
    // or more than 20 would come back on day 8.
    comes("loan");
    EXPECT_EQ(accept(), "现金不足，暂时无法借出20。");

    for (const auto& [day, cash] : {std::pair(7, 0), {8, 20}, {9, 20}}) {
        state.day = day;
        const Lines news = ShopVisitorEvents::morning(state);
        EXPECT_EQ(news, day == 8 ? Lines{"借款到期，本金已归还入账。 +20"} : Lines()) << "on day " << day;
        EXPECT_EQ(state.cash, cash) << "on day " << day;
    }
}

// For each need one thing that doesn't fit and one that does. The unfit one is refused first, and
// the swap has to be still open after that.
TEST_F(Visitor, who_swaps_gives_all_that_he_has) {
    struct Case {
        const char *need, *fits, *unfit;
    };
    for (const auto& [need, fits, unfit] : {Case{"food", "apple", "soap"},
                                            {"comfort", "beer", "apple"},
                                            {"medical", "bandage", "beer"},
                                            {"water", "water", "raw_water"}}) {
        SCOPED_TRACE(need);
        comes_to_swap(need);
        EXPECT_EQ(accept(add(unfit)), UNFIT);
        const Dict goods = ShopVisitorEvents::terms(trading.customer()).goods;
        Dict before;
        // Counted after the unfit item was added and before the fitting one, so the difference is
        // exactly what the customer brings.
        for (const auto& [kind, units] : goods.dict()) before.set(kind, count(std::string(kind.text())));
        EXPECT_EQ(accept(add(fits)), "");
        for (const auto& [kind, units] : goods.dict())
            EXPECT_EQ(count(std::string(kind.text())), before[kind].whole() + units.whole());
    }
    // The right kind is not enough: an empty bottle and dirty water are refused as well.
    comes_to_swap("water");
    EXPECT_EQ(accept(add("water", Dict{{"liquid_ml", 0}})), UNFIT);
    EXPECT_EQ(accept(add("water", Dict{{"dirty", true}})), UNFIT);
}

// This record has only a barter_id and no deal of its own, so what he wants and gives has to be
// found through the id. For 4 that is a biscuit and water, for which soap is accepted and tissue
// is not.
TEST_F(Visitor, of_an_old_shop_still_swaps) {
    comes("barter");
    trading.edit_customer()["visit_event"] = Dict{{"type", "barter"}, {"done", false}, {"barter_id", 4}};
    EXPECT_EQ(ShopVisitorEvents::reward_text(trading.customer()), "压缩饼干 ×1、食用水 ×1");
    EXPECT_TRUE(ShopVisitorEvents::valid_payment(state, trading.customer(), add("soap")));
    EXPECT_FALSE(ShopVisitorEvents::valid_payment(state, trading.customer(), add("tissue")));
}

// Goes through 300 ids, since the deal depends on the id. Comfort is no item category but covers
// tobacco, alcohol and betel, so comparing category and need alone would miss it.
TEST_F(Visitor, never_offers_what_he_wants) {
    for (Int number = 0; number < 300; ++number) {
        comes("barter", number);
        const ShopVisitorEvents::Terms deal = ShopVisitorEvents::terms(trading.customer());
        for (const auto& [kind, units] : deal.goods.dict()) {
            const std::string category = ItemCatalog::get_definition(kind).category;
            EXPECT_NE(category, deal.need);
            const bool comfort = category == "tobacco" || category == "alcohol" || category == "betel";
            EXPECT_FALSE(deal.need == "comfort" && comfort);
        }
    }
}

// Each round has a new customer but the same relationships, so a score of 0 after the third also
// shows that refusals don't add up.
TEST_F(Visitor, goes_without_a_grudge) {
    for (const char* type : {"barter", "beg", "loan"}) {
        comes(type);
        const Int cash = state.cash;
        EXPECT_EQ(decline(), "");
        EXPECT_FALSE(ShopVisitorEvents::active(trading.customer()));
        EXPECT_EQ(state.cash, cash);
        EXPECT_EQ(trading.relationships.score("worker_xu"), 0);
        EXPECT_EQ(trading.customer()["social"]["speech"].size(), 1);
    }
}

// The first five each have other business and the last two are plain, so only place 5, the first
// plain one, may get an event.
TEST_F(Visitor, is_somebody_with_no_other_business) {
    const Dict plain{{"contact", "linlan"}, {"trade_role", "buyer"}, {"social", Dict()}};
    const auto with = [&](const std::string& key, const Value& value) {
        Dict customer = plain;
        customer.set(key, value);
        return customer;
    };
    const List customers{with("bulk_order", "1"),
                         with("story_node", "radio_0"),
                         with("request", Dict{{"type", "custom"}}),
                         with("opening_visitor", true),
                         with("trade_role", "seller"),
                         plain,
                         plain};
    Int events = 0;
    for (state.day = 1; state.day <= 100; ++state.day) {
        trading.customers = customers;
        ShopVisitorEvents::attach(trading);
        // Attached twice on purpose: the second call must not give an event to the other plain
        // customer at place 6.
        ShopVisitorEvents::attach(trading);
        for (Int place = 0; place < customers.size(); ++place) {
            if (!trading.customers[place].has("visit_event")) continue;
            ++events;
            EXPECT_EQ(place, 5) << "on day " << state.day;
            EXPECT_NE(trading.customers[place]["visit_event"]["type"], "barter");  // he has nothing to give
        }
        if (state.day == 1) EXPECT_EQ(events, 0);
    }
    // Over 100 days the events have to number 26 to 54, so they come on some days but not on all.
    // The day is the only thing that changes between the rounds.
    EXPECT_GT(events, 25);
    EXPECT_LT(events, 55);
}

// The meal in the showcase draws the worker, so the beggar has to be the washer at place 2 and not
// one of those the shop would miss.
TEST_F(Visitor, is_rather_a_neighbour_whom_the_shop_would_not_miss) {
    add_into(add("showcase"), "meal");
    state.day = 4;  // when somebody begs
    trading.customers = List();
    for (const char* contact : {"linlan", "worker_xu", "washer_sun"})
        trading.customers.push(Dict{{"contact", contact}, {"trade_role", "buyer"}, {"social", Dict()}});
    trading.customers.push(trading.customers[0]);
    // The fourth is a copy of the first, and only the id marks him as somebody who came for the
    // displayed goods.
    trading.customers.edit(3)["id"] = "4_display";
    ShopVisitorEvents::attach(trading);
    EXPECT_TRUE(ShopVisitorEvents::active(trading.customers[2])) << "the meal has drawn the worker";
    // Now he is the only one in the queue on the same begging day, and still gets no event.
    trading.customers = List{trading.customers[3]};
    ShopVisitorEvents::attach(trading);
    EXPECT_FALSE(ShopVisitorEvents::active(trading.customers[0])) << "who came for the goods has money";
}

TEST(VisitorRecord, is_checked) {
    const auto error = [](const Value& event) {
        return ShopVisitorEvents::validate(Dict{{"visit_event", event}});
    };
    // Builds an open barter that is complete except for the need and goods under test, so an error
    // can come only from these two.
    const auto swap = [&](const Value& need, const Value& goods) {
        return error(
            Dict{{"type", "barter"}, {"done", false}, {"deal", Dict{{"need", need}, {"goods", goods}}}});
    };
    // A customer without an event is valid; an event, however, needs a known type and its done
    // flag.
    EXPECT_EQ(ShopVisitorEvents::validate(Dict()), "");
    EXPECT_EQ(error(Dict{{"type", "beg"}}), "来客事件记录无效。");
    EXPECT_EQ(error(Dict{{"type", "gift"}, {"done", true}}), "来客事件记录无效。");
    EXPECT_EQ(swap("gold", Dict{{"scrap", 1}}), "换物条件无效。");
    EXPECT_EQ(swap("food", Dict()), "交换物品数量无效。");
    // Known goods can still be refused: 3 scrap is too many, while 2 scrap with a soap passes
    // below. A pistol is refused even singly.
    EXPECT_EQ(swap("food", Dict{{"scrap", 3}}), "交换物品无效。");
    EXPECT_EQ(swap("food", Dict{{"pistol", 1}}), "交换物品无效。");
    EXPECT_EQ(swap("food", Dict{{"scrap", 2}, {"soap", 1}}), "");
}

}  // namespace
