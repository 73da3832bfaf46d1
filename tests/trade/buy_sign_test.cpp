#include "rules/trade/buy_sign.h"

#include "items/empty_shop.h"
#include "rules/items/food_quality.h"
#include "rules/items/item_catalog.h"
#include "rules/trade/trading.h"

namespace {

struct Sign : EmptyShop {
    Trading trading{state};
    Int sign = add("buy_sign");

    std::string write(const Value& tags) {
        return BuySign::configure(state, Dict{{"uid", sign}, {"tags", tags}});
    }
    // A hundred sellers who have read it, or not.
    void sellers(const std::string& contact, Int day) {
        state.day = day;
        trading.customers = List();
        for (Int number = 0; number < 100; ++number) {
            trading.customers.push(Dict{{"id", std::to_string(number)},
                                        {"contact", contact},
                                        {"offers", List{BuySign::offer("scrap"), BuySign::offer("cloth")}}});
        }
        BuySign::attract(trading);
    }
};

TEST_F(Sign, holds_one_tag) {
    const char* const ONE = "每块求购牌只能选择一个标签。";
    EXPECT_EQ(write(List{"repair"}), "维修招牌已停用，可以选其他商品。");
    EXPECT_EQ(write(List()), ONE);
    EXPECT_EQ(write(List{"food", "water"}), ONE);
    EXPECT_EQ(write(List{"gold"}), ONE);
    EXPECT_EQ(write(List{"food"}), "");
    EXPECT_EQ(BuySign::selected(state), Value(List{"food"}));
    EXPECT_EQ(write(List{""}), "");
    EXPECT_TRUE(BuySign::selected(state).empty());

    sign = add_into(add("crate"), "tape");
    EXPECT_EQ(write(List{"food"}), "请将求购牌放在店内。");
}

TEST_F(Sign, of_the_first_shops_had_six_places) {
    EXPECT_TRUE(BuySign::valid_saved(List{"repair"}));
    EXPECT_TRUE(BuySign::valid_saved(List{"food", "", "", "water", "", ""}));
    EXPECT_FALSE(BuySign::valid_saved(List{"food", "", "", "food", "", ""}));
    EXPECT_FALSE(BuySign::valid_saved(List{"food", ""}));
    EXPECT_FALSE(BuySign::valid_saved("food"));
}

TEST_F(Sign, brings_sellers_with_what_it_asks_for) {
    for (const auto& [key, caption] : BuySign::TAGS) {
        if (key == BuySign::WITHDRAWN) continue;
        SCOPED_TRACE(key);
        ASSERT_EQ(write(List{key}), "");
        sellers("laozhou", 1);
        Int read = 0;
        for (const Value& seller : trading.customers.list()) {
            if (!seller.has("buy_sign_tag")) continue;
            ++read;
            const auto& offers = seller["offers"].list();
            EXPECT_TRUE(BuySign::matches(offers[0]["kind"], std::string(key)));
            EXPECT_LE(offers.size(), 4);
            for (const Value& offer : offers) {
                const ItemDefinition& goods = ItemCatalog::get_definition(offer["kind"]);
                EXPECT_LE(goods.price, 720) << goods.kind;
                EXPECT_LE(ItemCatalog::equipment_level(goods.kind), 1) << goods.kind;
                EXPECT_TRUE(FoodQuality::usable(offer)) << goods.kind;
            }
        }
        EXPECT_GT(read, 65);
        EXPECT_LT(read, 95);
    }
}

TEST_F(Sign, is_read_once_a_day) {
    ASSERT_EQ(write(List{"food"}), "");
    sellers("laozhou", 3);
    const List before = trading.customers;
    BuySign::attract(trading);
    EXPECT_EQ(trading.customers, before);
}

TEST_F(Sign, is_nothing_to_those_who_only_buy_or_come_for_the_whole_town) {
    ASSERT_EQ(write(List{"food"}), "");
    trading.customers = List();
    for (Int day = 1; day <= 20; ++day) {  // all of them can't have missed it
        trading.customers.push(
            Dict{{"id", std::to_string(day)}, {"trade_role", "buyer"}, {"offers", List()}});
        for (const char* whom : {"_caravan", "_festival"})
            trading.customers.push(Dict{{"id", std::to_string(day) + whom}, {"offers", List()}});
    }
    BuySign::attract(trading);
    for (const Value& customer : trading.customers.list()) EXPECT_FALSE(customer.has("buy_sign_tag"));
}

TEST(Supply, of_facilities_grows_with_the_merchant) {
    const auto stock = [](const char* contact, Int day) {
        Value customer = Dict{{"contact", contact}, {"offers", List()}};
        BuySign::stock_facilities(customer, day);
        std::string kinds;
        for (const Value& offer : customer["offers"].list())
            kinds += offer["kind"].text() + std::to_string(offer["state"].get("facility_level", 0)) + " ";
        return kinds;
    };
    EXPECT_EQ(stock("merchant", 1), "cage1 coop1 ");
    EXPECT_EQ(stock("laozhou", 8), "soil1 stove1 ");
    EXPECT_EQ(stock("merchant", 15), "bp_compound_bow0 stove3 workbench3 ");
    EXPECT_EQ(stock("ahe", 8), "");
    EXPECT_EQ(BuySign::offer("stove", 2)["price"], 458);
    EXPECT_TRUE(BuySign::offer("aquarium").empty());
}

}  // namespace
