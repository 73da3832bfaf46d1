/*
 * Checks how the shop's name grows and suffers: a score for each contact, one reputation in the
 * whole town and a standing with each faction. Trade, help, bad displays and finished orders move
 * these figures, within daily limits and fixed ranges. The figures in turn decide who places an
 * order or brings more goods. Most tests build a fresh Relationships and call it day after day, so
 * the order of the calls matters. The last ones take a snapshot, damage or shorten it, and see
 * what validation_error and restore make of it.
 */
#include "rules/trade/relationships.h"

#include <gtest/gtest.h>

namespace {

// Holds the three figures together, so that one comparison shows an unwanted change in any of
// them. GoogleTest finds PrintTo by the type of its argument and uses it when a comparison fails.
struct Standing {
    Int score, reputation, faction;
    bool operator==(const Standing&) const = default;
    friend void PrintTo(const Standing& s, std::ostream* out) {
        *out << s.score << ", " << s.reputation << ", " << s.faction;
    }
};

Standing with(const Relationships& relations, const std::string& contact) {
    return {relations.score(contact), relations.reputation,
            relations.standing(Relationships::faction_of(contact))};
}

// The first sale of a day gives 2 points of score and 1 of reputation, and the same sale again
// gives nothing. The last flag earns 1 and 1 more, also once a day, even if the plain sale has
// been counted already.
TEST(Relationships, grow_once_a_day_by_trade) {
    Relationships relations;
    relations.record_trade("ahe", 3, true, false);
    relations.record_trade("ahe", 3, true, false);
    EXPECT_EQ(with(relations, "ahe"), (Standing{2, 51, 0}));
    relations.record_trade("ahe", 3, true, true);
    relations.record_trade("ahe", 3, true, true);
    EXPECT_EQ(with(relations, "ahe"), (Standing{3, 52, 0}));
    relations.record_trade("ahe", 4, false, false);  // what the shop buys only counts with the merchant
    relations.record_trade("merchant", 4, false, false);
    EXPECT_EQ(with(relations, "ahe"), (Standing{3, 53, 0}));
    EXPECT_EQ(with(relations, "merchant"), (Standing{2, 53, 0}));
}

// The rows build on each other. They fit a daily total that stops at 30 and gives a point of score
// for every 5, of reputation for every 10 and of standing for every 15, rounded down. On day 2, 7
// gives 1 point of score; 8 more make 15, worth 3, so 2 are added. The 500 of day 3 count as 30:
// 6, 3 and 2 points.
TEST(Relationships, count_help_up_to_a_limit) {
    Relationships relations;
    const struct {
        Int day, value;
        Standing after;
    } GIFTS[] = {{1, 15, {3, 51, 1}}, {1, 15, {6, 53, 2}}, {1, 15, {6, 53, 2}},  {2, 7, {7, 53, 2}},
                 {2, 8, {9, 54, 3}},  {3, -5, {9, 54, 3}}, {3, 500, {15, 57, 5}}};
    for (const auto& [day, value, after] : GIFTS) {
        relations.record_assistance("scout_du", day, value);
        EXPECT_EQ(with(relations, "scout_du"), after) << "day " << day << ", " << value;
    }
}

TEST(Relationships, suffer_from_a_bad_display_once_a_day) {
    Relationships relations;
    const struct {
        Int day, before, after;
    } DISPLAYS[] = {{3, 50, 48}, {3, 48, 48}, {4, -999, -1000}, {5, -1000, -1000}, {6, 0, -2}};
    for (const auto& [day, before, after] : DISPLAYS) {
        // Only the reputation is set anew for each row. The day of the last loss stays in
        // relations, which is why the second row, again on day 3, loses nothing.
        relations.reputation = before;
        relations.record_bad_display(day);
        EXPECT_EQ(relations.reputation, after) << "day " << day;
        // What is recorded must load again on the same day, also where the bottom cut the loss of
        // 2 short, as from -999 to -1000.
        EXPECT_EQ(Relationships::validation_error(relations.snapshot(), day), "");
    }
}

TEST(Relationships, stop_at_the_ends_of_their_ranges) {
    Relationships relations;
    // The largest amount comes first, since adding it plainly to a reputation above 0 would
    // overflow. The 1 after it shows that a figure already at its end stays there.
    for (Int amount : {INT64_MAX, Int{1}}) {
        relations.change_score("ahe", amount);
        relations.change_reputation(amount);
        relations.change_standing("survivors", amount);
    }
    EXPECT_EQ(with(relations, "ahe"), (Standing{100, 1000, 1000}));
    for (Int amount : {INT64_MIN, Int{-1}}) {
        relations.change_score("ahe", amount);
        relations.change_reputation(amount);
        relations.change_standing("survivors", amount);
    }
    EXPECT_EQ(with(relations, "ahe"), (Standing{0, -1000, -1000}));
    // Unknown names are passed over and must not be added, or the sizes below would grow.
    relations.change_score("nobody", 5);
    relations.change_standing("nobody", 5);
    EXPECT_EQ(relations.contacts.size(), std::ssize(Relationships::all_contacts()));
    EXPECT_EQ(relations.factions.size(), 4);
}

// An order needs both day 6 and a reputation of 55: 54 on day 6 brings none, nor does 55 on day 5.
// laozhou comes before linlan although her score is higher, so it goes by turn and not by score.
TEST(Relationships, take_orders_in_turn_from_those_who_know_the_shop) {
    Relationships relations;
    relations.change_score("laozhou", 4);
    relations.change_score("linlan", 9);
    relations.reputation = 54;
    relations.begin_day(6);
    EXPECT_TRUE(relations.order.empty());
    relations.reputation = 55;
    relations.begin_day(5);
    EXPECT_TRUE(relations.order.empty());
    relations.begin_day(6);
    const Dict first = relations.order;
    EXPECT_EQ(first, (Dict{{"kind", "grain"},
                           {"quantity", 3},
                           {"payout", 12},
                           {"contact", "laozhou"},
                           {"issued_day", 6},
                           {"due_day", 8},
                           {"status", "open"}}));
    // An open order stays untouched up to and including its due day, 6 + 2 = 8. Only on day 9 does
    // a new one take its place, and as nothing was delivered it is still laozhou's turn.
    for (Int day : {6, 7, 8}) {
        relations.begin_day(day);
        EXPECT_EQ(relations.order, first);
    }
    relations.begin_day(9);  // overdue, and nobody holds it against the shop
    EXPECT_EQ(relations.order["issued_day"], 9);
    EXPECT_EQ(relations.order["contact"], "laozhou");
    EXPECT_EQ(with(relations, "laozhou"), (Standing{4, 55, 0}));

    relations.complete_order();
    EXPECT_EQ(with(relations, "laozhou"), (Standing{6, 57, 5}));
    // A new begin_day on the day of delivery must not bring the next order yet; by day 11 it is
    // there, and the turn has passed to linlan.
    relations.begin_day(9);
    EXPECT_EQ(relations.order["status"], "delivered");
    relations.begin_day(11);
    EXPECT_EQ(relations.order["contact"], "linlan");
    EXPECT_EQ(relations.order["status"], "open");
}

TEST(Relationships, bring_more_goods_if_they_bring_any) {
    Relationships relations;
    relations.reputation = 52;
    // All three get the same score, so linlan's refusal can't come from being less known.
    for (std::string_view contact : {"laozhou", "linlan", "herder_he"}) relations.change_score(contact, 4);
    EXPECT_TRUE(relations.supply_bonus("laozhou") && relations.supply_bonus("herder_he"));
    EXPECT_FALSE(relations.supply_bonus("linlan")) << "she only buys";
    EXPECT_FALSE(relations.supply_bonus("merchant")) << "a stranger";
}

TEST(Relationships, name_the_standing_with_each_faction) {
    Relationships relations;
    relations.factions = Dict{{"survivors", 20}, {"scavengers", 60}, {"guards", -1}, {"merchants", -40}};
    EXPECT_EQ(relations.faction_description(),
              "阵营声望（-1000～1000）\n"
              "幸存者营地：20 · 友好\n拾荒者联盟：60 · 信赖\n营地护卫队：-1 · 冷淡\n行商商会：-40 · 敌对\n"
              "完成所属熟客订单：该阵营 +5。友好后供货报价优惠3%，单价不到17的不变。普通议价不扣声望。");
    // 20 is friendly above and 19 is still neutral here, which pins the border between the two.
    EXPECT_STREQ(Relationships::rank_name(19), "中立");
}

struct SavedRelations : testing::Test {
    SavedRelations() {
        relations.reputation = 60;
        relations.change_score("laozhou", 9);
        relations.record_assistance("ahe", 6, 10);
        // This must come after the reputation and laozhou's score are set, for without them day 6
        // brings no order, and the faults below that damage the order would have nothing to
        // damage.
        relations.begin_day(6);
        relations.visits.set(
            "egg_god",
            Dict{{"kind", "boiled_egg"}, {"quantity", 6}, {"premium", 100}, {"due", 9}, {"interval", 4}});
    }
    Relationships relations;
};

TEST_F(SavedRelations, come_back_as_they_were) {
    const Dict saved = relations.snapshot();
    EXPECT_EQ(Relationships::validation_error(saved, 6), "");
    Relationships loaded;
    loaded.restore(saved);
    EXPECT_EQ(loaded.snapshot(), saved);
}

// Such a save has three contacts and no factions or visits at all. It is valid as it stands, and
// restore fills in the rest. Factions with just one missing are refused, though, as the faults
// below show.
TEST_F(SavedRelations, are_completed_when_they_come_from_an_early_shop) {
    const Dict known = relations.contacts;
    const Dict early{
        {"contacts", Dict{{"ahe", known["ahe"]}, {"laozhou", known["laozhou"]}, {"linlan", known["linlan"]}}},
        {"reputation", 60},
        {"order", Dict()}};
    EXPECT_EQ(Relationships::validation_error(early, 6), "");
    Relationships loaded;
    loaded.restore(early);
    EXPECT_EQ(loaded.score("laozhou"), 9);
    EXPECT_EQ(loaded.contacts.size(), std::ssize(Relationships::all_contacts()));
    EXPECT_EQ(loaded.factions.size(), 4);
    EXPECT_EQ(Relationships::validation_error(loaded.snapshot(), 6), "");
}

// The day passed is 6, so a help_day or supply_day of 7 lies in the future. The due day 9 is
// refused because an order issued on day 6 is due on day 8.
TEST_F(SavedRelations, are_refused_with_the_first_fault) {
    using Break = void (*)(Edit);
    const struct {
        Break damage;
        const char* error;
    } FAULTS[] = {
        {[](Edit r) { r["reputation"] = 1001; }, "存档信誉记录无效。"},
        {[](Edit r) { r["order"] = 5; }, "存档信誉记录无效。"},
        {[](Edit r) { r["visits"]["egg_god"]["quantity"] = 11; }, "回访日期或数量无效。"},
        {[](Edit r) { r["quality_loss"] = 1; }, "存档品质信誉记录无效。"},
        {[](Edit r) { r["contacts"].set("nobody", Dict()); }, "存档熟客名单无效。"},
        {[](Edit r) { r["factions"].erase("guards"); }, "阵营声望记录无效。"},
        {[](Edit r) { r["factions"]["guards"] = -1001; }, "阵营声望超出范围。"},
        {[](Edit r) { r["contacts"].erase("linlan"); }, "存档缺少熟客关系。"},
        {[](Edit r) { r["contacts"]["cook_luo"] = 3; }, "存档缺少熟客关系。"},
        {[](Edit r) { r["contacts"]["ahe"]["gift_day"] = -1; }, "存档熟客数值无效。"},
        {[](Edit r) { r["contacts"]["ahe"]["help_day"] = 7; }, "让利记录无效。"},
        {[](Edit r) { r["contacts"]["ahe"].erase("help_value"); }, "让利记录无效。"},
        {[](Edit r) { r["contacts"]["ahe"]["score"] = 101; }, "存档熟客日期或分数无效。"},
        {[](Edit r) { r["contacts"]["ahe"]["supply_day"] = 7; }, "存档熟客日期或分数无效。"},
        {[](Edit r) { r["order"]["due_day"] = 9; }, "存档订单日期或状态无效。"},
        {[](Edit r) { r["order"]["contact"] = "cook_luo"; }, "存档订单日期或状态无效。"},
        {[](Edit r) { r["order"]["payout"] = 1200; }, "存档订单货物或报酬无效。"},
    };
    for (const auto& [damage, error] : FAULTS) {
        // Every fault gets a fresh snapshot; otherwise an earlier damage would still be there and
        // could be reported in place of the new one.
        Value saved = relations.snapshot();
        damage(saved);
        EXPECT_EQ(Relationships::validation_error(saved, 6), error);
    }
    // A value that isn't a dictionary must give the message too, not break the check while it
    // looks for keys.
    for (const Value& rubbish : {Value(), Value(5), Value(List{1}), Value(Dict())})
        EXPECT_EQ(Relationships::validation_error(rubbish, 6), "存档信誉记录无效。");
}

}  // namespace
