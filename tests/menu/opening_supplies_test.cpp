/*
 * Checks the supplies a player may pack for a new shop, first their price in points and then what
 * they do once the shop is open. A selection maps each kind to a number of units; it is built up
 * with adjusted, judged by validation_error and turned into a shop by create_selected. The later
 * effects depend on the state's day: the cat and the letter are asked about each day, pickles
 * ripen in the morning, and parcels open when used.
 */
#include "rules/menu/opening_supplies.h"

#include <gtest/gtest.h>
#include <set>

#include "rules/day/day_cycle.h"
#include "rules/menu/new_shop.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/trading.h"

namespace {

// Only for selections that the 8 base points can pay for, since the optional is dereferenced
// unchecked.
GameState shop_with(const Value& supplies) { return *NewShop::create_selected("merchant", supplies); }

}  // namespace

TEST(OpeningSupplies, judges_a_selection) {
    struct Case {
        // Not a Dict, because other values must be refused as well. Even within a Dict, a key that
        // is no text or a quantity of 1.0 instead of 1 makes the entry invalid.
        Value selection;
        Int bonus;
        const char* refusal;
    };
    // Cash costs 2 points, water 1 and the gps 6, out of 8 and the bonus. Four cash make 8 and
    // just fit, five make 10 and don't; a gps and three water make 9. Of water, 38 units are the
    // limit, so 39 are refused for their number. The gps and the sign together exceed the base,
    // and the bonus can't pay for such special things.
    for (const Case& c : {
             Case{Dict(), 0, ""},
             Case{Dict{{"cash", 4}}, 0, ""},
             Case{Dict{{"cash", 5}}, 0, "携带点数不足。"},
             Case{Dict{{"water", 38}}, 30, ""},
             Case{Dict{{"water", 39}}, 30, "携带数量无效。"},
             Case{Dict{{"cat", 2}}, 30, "携带数量无效。"},
             Case{Dict{{"gps", 1}, {"sign", 1}}, 30, "特殊物件只能使用基础8点。"},
             Case{Dict{{"gps", 1}, {"water", 3}}, 0, "携带点数不足。"},
             Case{Dict{{"water", 0}}, 0, "携带数量无效。"},
             Case{Dict{{"water", -1}}, 0, "携带数量无效。"},
             Case{Dict{{"water", 1.0}}, 0, "携带物条目无效。"},
             Case{Dict{{"elephant", 1}}, 0, "携带物条目无效。"},
             Case{Dict{{7, 1}}, 0, "携带物条目无效。"},
             Case{List(), 0, "携带物选择无效。"},
             Case{Dict(), 31, "永久补给点无效。"},
             Case{Dict(), -1, "永久补给点无效。"},
         }) {
        EXPECT_EQ(OpeningSupplies::validation_error(c.selection, c.bonus), c.refusal);
        // The refusal is empty exactly when a shop can be made, so the two functions must agree on
        // each case.
        EXPECT_EQ(NewShop::create_selected("merchant", c.selection, c.bonus).has_value(), !*c.refusal);
    }
}

TEST(OpeningSupplies, are_packed_one_by_one) {
    // It leaves its argument alone and returns the new selection, or an equal one if the change
    // isn't possible.
    const auto adjusted = OpeningSupplies::adjusted;
    Dict selection;
    for (int times = 0; times < 5; ++times) selection = adjusted(selection, "cash", 1, 0);
    EXPECT_EQ(selection, (Dict{{"cash", 4}})) << "a fifth costs more than there is";
    EXPECT_EQ(adjusted(selection, "water", 1, 0), selection);
    // Four cash and a gps cost 8 + 6 = 14, all that a bonus of 6 allows, so the second gps is
    // turned down.
    selection = adjusted(adjusted(selection, "gps", 1, 6), "gps", 1, 6);
    EXPECT_EQ(selection, (Dict{{"cash", 4}, {"gps", 1}}));
    EXPECT_EQ(OpeningSupplies::cost(selection), 14);
    // Without the bonus only 8 points are left for a selection that costs 14. Taking one cash away
    // brings it to 12 and has to work all the same, or the player could never get back within his
    // limit.
    EXPECT_EQ(adjusted(selection, "cash", -1, 0), (Dict{{"cash", 3}, {"gps", 1}}))
        << "still too much, but less";
    EXPECT_EQ(adjusted(selection, "gps", -1, 6), (Dict{{"cash", 4}}));
    // Taking away what isn't there leaves no entry of 0 or -1 behind, which validation_error would
    // refuse.
    EXPECT_EQ(adjusted(selection, "water", -1, 6), selection);
}

TEST(OpeningSupplies, keep_their_promises_for_as_long_as_the_shop_stands) {
    GameState cat = shop_with(Dict{{"cat", 1}}), letter = shop_with(Dict{{"letter", 1}});
    Int drawn = 0;
    std::vector<Int> letter_days;
    for (Int day = 1; day <= 400; ++day) {
        cat.day = letter.day = day;
        drawn += OpeningSupplies::cat_bonus(cat);
        EXPECT_EQ(OpeningSupplies::cat_bonus(letter), 0);
        // Only the first nine days are noted, enough to show that the letter counts on every
        // third.
        if (day < 10 && OpeningSupplies::letter_day(letter)) letter_days.push_back(day);
    }
    // That is about 0.3 for each of the 400 days, and the margin of 30 leaves room for chance.
    EXPECT_NEAR(static_cast<double>(drawn), 120, 30);
    EXPECT_EQ(letter_days, (std::vector<Int>{3, 6, 9}));
}

TEST(OpeningSupplies, bring_a_merchant_with_a_letter) {
    GameState state = shop_with(Dict{{"letter", 1}});
    state.day = 3;
    Trading trading(state);
    const Dict buyer{
        {"id", "3_0"}, {"name", "甲"}, {"trade_role", "buyer"}, {"offers", List()}, {"budget", 40}};
    const Dict seller{{"id", "3_1"},
                      {"name", "乙"},
                      {"contact", "laozhou"},
                      {"story_node", "caravan_arrival"},
                      {"social", Dict{{"last_line", "有肥皂吗？我愿意多出点钱。"}}},
                      {"trade_role", "seller"},
                      {"offers", List{Dict()}},
                      {"budget", 140},
                      {"request", Dict{{"type", "custom"}}}};
    trading.customers = List{buyer, seller};
    OpeningSupplies::add_visitors(trading);
    OpeningSupplies::add_visitors(trading);
    ASSERT_EQ(trading.customers.size(), 3) << "he comes once";
    const Value& merchant = trading.customers[2];
    // The id, the name and the budget of 140 show that he is made after the seller and not after
    // the buyer, who has no offers and only 40.
    EXPECT_EQ(merchant["id"], "3_1_introduction");
    EXPECT_EQ(merchant["name"], "介绍信商人 · 乙");
    EXPECT_EQ(merchant["trade_role"], "both");
    EXPECT_EQ(merchant["budget"], 140);
    // The seller's order and his place in a story stay with the seller. His line about soap is
    // replaced too, since the new merchant has no such wish.
    EXPECT_TRUE(merchant["request"].empty());
    EXPECT_FALSE(merchant.has("story_node"));
    EXPECT_EQ(merchant["social"]["last_line"], DialogueCopy::person(merchant, "hobby"))
        << "he asks for nothing";
    EXPECT_TRUE(merchant["opening_visitor"].flag());
}

TEST(OpeningSupplies, ripen_pickles_and_open_parcels) {
    Shop shop;
    shop.state.start_new_game();
    shop.state.inventories.edit("shop")["size"] = Cell(10, 12);
    // Puts one piece into the first free place and returns its uid, which is above 0 only if there
    // was room. The loop that fills the shop with soap ends by this.
    const auto add = [&](const char* kind, const std::string& where, const Value& properties = Dict()) {
        return shop.state.add_item(kind, where, shop.state.first_space(kind, where), 1, properties);
    };
    shop.state.day = 5;
    const Int jar = add("pickle_jar", "shop"), radish = add("radish", shop.state.inner_id(jar));
    Lines news;
    // Put in on day 5, the radish counts as pickling at once, is still pickling after the morning
    // of day 6 and is done on that of day 7. The kind is checked before each morning, and news
    // keeps only the last morning's lines.
    for (Int day : {6, 7}) {
        EXPECT_EQ(shop.state.item(radish)["kind"], "pickling_veg");
        shop.state.day = day;
        news = OpeningSupplies::morning(shop.cycle);
    }
    EXPECT_EQ(shop.state.item(radish)["kind"], "heirloom_pickles");
    EXPECT_EQ(news, Lines{"祖传腌菜已腌好，可以拖出来了。"});

    const Int parcel = add("mystery_parcel", "shop"), crate = add("crate", "shop");
    const Int before = shop.state.next_uid;
    EXPECT_EQ(OpeningSupplies::use(shop.cycle, crate), "这件物品不能打开。");
    EXPECT_EQ(OpeningSupplies::use(shop.cycle, 999), "物品已不在这里。");
    EXPECT_EQ(OpeningSupplies::use(shop.cycle, parcel), "");
    EXPECT_FALSE(shop.state.has_item(parcel));
    // What was in the parcel gets new uids, so this shows that something came out, whatever was
    // drawn.
    EXPECT_GT(shop.state.next_uid, before);

    std::vector<Int> parcels;
    // The parcels go in before the soap, which then takes all the room that is left.
    for (int i = 0; i < 8; ++i) parcels.push_back(add("mystery_parcel", "shop"));
    while (add("soap", "shop") > 0) {
    }
    std::set<std::string> answers;
    for (const Int uid : parcels) {
        // Each parcel is opened in a copy of the full shop, so that one which does open makes no
        // room for the next.
        Shop copy;
        copy.state.take_over(shop.state);
        answers.insert(OpeningSupplies::use(copy.cycle, uid));
    }
    answers.erase("");  // a single stack takes the parcel's own place
    // At least one of the eight has to be refused, and for no other reason than the lack of space.
    EXPECT_EQ(answers, (std::set<std::string>{"店内空间不足，请整理后再打开；包裹不会消耗。"}));
}
