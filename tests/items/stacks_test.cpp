// What makes two stacks one, and the experience that each unit still earns.
#include <gtest/gtest.h>

#include "base/text.h"
#include "rules/items/food_quality.h"
#include "rules/items/stack_trade_credit.h"

using namespace StackTradeCredit;

static const Dict PAID{{"trade_xp_paid", true}};
static Dict some_unpaid(Int count) { return {{"trade_xp_paid", false}, {"trade_xp_unpaid", count}}; }
static Dict stack_of(Int quantity, const Dict& state) { return {{"quantity", quantity}, {"state", state}}; }

TEST(FoodQuality, tells_stacks_apart_by_what_matters) {
    struct {
        const char* kind;
        Dict a, b;
        bool same;
    } const CASES[] = {
        {"rice", {{"born_day", 3}, {"cold_days", 1}}, {{"born_day", 4}}, true},
        {"rice",
         {{"unload_keep", 1}, {"trade_xp_paid", true}},
         {{"locked", false}, {"personal", false}},
         true},
        {"rice", {{"locked", true}}, {}, false},
        {"rice", {{"crop_price_bonus", 0}, {"seed_traits", List()}}, {}, true},
        {"rice", {{"crop_price_bonus", 10}}, {}, false},
        {"scrap", {{"born_day", 3}}, {}, false},  // not a food: the day says something
        {"knife", {{"durability", 99}}, {{"durability", 100}}, false},
        {"knife", {{"durability", 100.0}}, {{"durability", 100}}, false},
    };
    for (const auto& c : CASES) {
        Dict a{{"kind", c.kind}, {"state", c.a}}, b{{"kind", c.kind}, {"state", c.b}};
        EXPECT_EQ(FoodQuality::same_stack(a, b), c.same) << to_text(a) << to_text(b);
        EXPECT_FALSE(FoodQuality::same_stack(a, Dict{{"kind", "egg"}, {"state", c.a}}));
    }
    EXPECT_EQ(FoodQuality::price_factor(Dict{{"kind", "pickling_veg"}}), 0);
    EXPECT_EQ(FoodQuality::price_factor(Dict{{"kind", "rice"}}), 1);
}

TEST(StackTradeCredit, portions_take_the_paid_units_first) {
    const Dict stack = stack_of(5, some_unpaid(3));
    struct {
        Int count, offset;
        bool unpaid_first;
        Dict state;
    } const PORTIONS[] = {
        {2, 0, false, PAID},
        {2, 3, false, {}},
        {3, 1, false, some_unpaid(2)},
        {5, 0, false, some_unpaid(3)},
        {2, 0, true, {}},
        {4, 0, true, some_unpaid(3)},
        {2, 3, true, PAID},
    };
    for (const auto& portion : PORTIONS) {
        EXPECT_EQ(properties_for(stack, portion.count, portion.offset, portion.unpaid_first), portion.state)
            << portion.count << " from " << portion.offset;
    }
    EXPECT_EQ(sale_value(stack, 4, 40), 20);
    EXPECT_EQ(sale_value(stack, 3, 7), 2);  // 2.33
    EXPECT_EQ(sale_value(stack, 2, 40), 0);
    EXPECT_EQ(sale_value(stack, 0, 40), 0);
}

TEST(StackTradeCredit, is_kept_as_units_come_and_go) {
    Dict stack = stack_of(5, some_unpaid(3));
    consume(stack, 2);
    EXPECT_EQ(stack, stack_of(3, {}));
    add(stack, 2, PAID);
    EXPECT_EQ(stack, stack_of(5, some_unpaid(3)));
    consume(stack, 2, true);
    EXPECT_EQ(stack, stack_of(3, some_unpaid(1)));
    Dict bought = stack_of(4, PAID);
    transfer(stack, bought, 3);
    EXPECT_EQ(stack, stack_of(0, {}));
    EXPECT_EQ(bought, stack_of(7, some_unpaid(1)));
    mark_paid(bought.edit("state"));
    EXPECT_EQ(bought, stack_of(7, PAID));
    add(bought, 2);
    EXPECT_EQ(bought, stack_of(9, some_unpaid(2)));
}

TEST(StackTradeCredit, is_checked_in_a_save) {
    const char *const NO_SUCH_UNITS = "物品交易经验份数无效。", *const CONFLICT = "物品交易经验记账冲突。";
    const std::pair<Dict, const char*> CASES[] = {
        {{}, ""},
        {PAID, ""},
        {some_unpaid(5), ""},
        {some_unpaid(6), NO_SUCH_UNITS},
        {some_unpaid(-1), NO_SUCH_UNITS},
        {{{"trade_xp_unpaid", 2.0}}, NO_SUCH_UNITS},
        {{{"trade_xp_paid", true}, {"trade_xp_unpaid", 0}}, ""},
        {{{"trade_xp_paid", true}, {"trade_xp_unpaid", 2}}, CONFLICT},
    };
    for (const auto& [state, fault] : CASES)
        EXPECT_EQ(validation_error(stack_of(5, state)), fault) << to_text(state);
    EXPECT_EQ(unpaid(stack_of(5, some_unpaid(99))), 5);  // until then it does no harm
    EXPECT_EQ(unpaid(stack_of(-5, {})), 0);
}
