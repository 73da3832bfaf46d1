// What the customer at the counter pays, factor by factor.
#include "desk.h"

namespace {

struct Case {
    const char* what;
    const char* kind;
    Dict properties;
    const char* market;
    Int day;
    Int price;
};

// Factors for water touch the contents and not the bottle. A full one is 1 + 25 = 26, on a water
// day 1 + 25 × 1.2 = 31, on day 56 1 + 100 = 101, and an empty one stays at 1. The broken pistol
// brings only its three rounds, 8 each.
TEST_F(Desk, pays_for_things_as_they_are_today) {
    const Case cases[] = {
        {"a full bottle", "water", {}, "normal", 1, 26},
        {"its water is dearer on a water day, the bottle is not", "water", {}, "water", 2, 31},
        {"dirty water has no market", "raw_water", {}, "water", 2, 7},
        {"an empty bottle", "water", {{"liquid_ml", 0}}, "water", 2, 1},
        {"scarce water", "water", {}, "normal", 56, 101},
        {"half worn", "machete", {{"durability", 50}}, "normal", 1, 120},
        {"broken, but loaded", "pistol", {{"durability", 0}, {"loaded", 3}}, "normal", 1, 24},
        {"a meal on a food day", "meal", {}, "food", 3, 138},
        {"from a good seed", "veg", {{"crop_price_bonus", 20}}, "normal", 1, 24},
        {"still pickling", "pickling_veg", {}, "normal", 1, 1},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        // The day sets the scarcity, while the market is read from the customer's price rules and
        // doesn't follow from the day. Each row sets both, so nothing is left over from the row
        // before.
        state.day = each.day;
        trading.edit_customer()["price_rules"]["market"] = each.market;
        EXPECT_EQ(trading.sell_price(Dict{{"kind", each.kind}, {"quantity", 1}, {"state", each.properties}}),
                  each.price);
    }
}

// The two extras multiply: 20 × 1.1 × 1.5 = 33, where adding them up would give 32. With nothing
// remaining of his request only the 10% for his favourite is left, 22.
TEST_F(Desk, pays_more_for_what_he_likes_or_asked_for) {
    const Dict soap{{"kind", "soap"}, {"quantity", 1}, {"state", Dict()}};
    const Edit client = trading.edit_customer();
    client["price_rules"] = Dict{{"market", "normal"}, {"favorite", "soap"}, {"premium", 10}};
    EXPECT_EQ(trading.sell_price(soap), 22);
    ask_for("soap", 2, 50);
    EXPECT_EQ(trading.sell_price(soap), 33);
    ask_for("soap", 0, 50);
    EXPECT_EQ(trading.sell_price(soap), 22) << "he has got it";

    state.inventories.edit("shop")["opening"] = Dict{{"id", "mechanic"}};
    EXPECT_EQ(trading.sell_price(soap), 22);
    EXPECT_EQ(trading.sell_price(Dict{{"kind", "cigarette"}, {"quantity", 1}, {"state", Dict()}}), 66);
}

TEST_F(Desk, explains_its_prices) {
    trading.edit_customer()["price_rules"] = Dict{{"market", "water"}, {"favorite", "soap"}, {"premium", 10}};
    ask_for("soap", 2, 15);
    bring("knife", 1, 85, Dict{{"durability", 60}});
    const Int water = add("water"), empty = add("water", {{"liquid_ml", 0}}), soap = add("soap"),
              gun = add("pistol", {{"durability", 45}, {"loaded", 2}});
    state.day = 14;
    // Rounding comes last: 1 + 25 × 1.15 × 1.2 = 35.5, which becomes 36.
    EXPECT_EQ(trading.price_explanation(water),
              "食用水：容器 1 · 净水 25.00 · 合计 26、补给紧缺 ×1.15、市场需求 +20% → 参考单价 36（取整）");
    EXPECT_EQ(trading.price_explanation(empty), "水瓶：容器 1 · 净水 0.00 · 合计 1 → 参考单价 1（取整）");
    EXPECT_EQ(trading.price_explanation(soap),
              "肥皂：基础 20、专属收购加价 +15%、顾客偏好 +10% → 参考单价 25（取整）");
    // 450 × 0.45 = 202.5, and two rounds at 8 make it 218.5, rounded to 219.
    EXPECT_EQ(trading.price_explanation(gun),
              "旧手枪：基础 450、耐久 45%，随枪弹药 2 发计入价值 → 参考单价 219（取整）");
    EXPECT_EQ(trading.price_explanation(999), "货物已不在库存。");
    EXPECT_EQ(trading.market_description(),
              "补给渐少，水价 ×1.15 · 食物 ×1.05；偏爱肥皂，收货价 +10%。当天报价已固定。");

    // In this mode the argument is the id of a customer's offer, not of an item in stock. His 85
    // stands as quoted; the wear is named but not taken off again.
    trading.mode = "buy";
    EXPECT_EQ(trading.price_explanation("knife"), "匕首：耐久 60%、供货基础 85 → 参考单价 85（取整）");
    EXPECT_EQ(trading.price_explanation("gone"), "顾客已没有这件货物。");
}

}  // namespace
