#include "rules/items/proficiency.h"

#include <gtest/gtest.h>

#include "base/text.h"
#include "rules/items/game_state.h"

namespace {

struct ProficiencyTest : testing::Test {
    GameState state;

    ProficiencyTest() { state.inventories.set("shop", Dict()); }
    Value record() { return state.inventories["shop"]["proficiency"]; }
    void know(const std::string& branch, Int xp) {
        state.inventories.edit("shop")["proficiency"] = Dict{{branch, xp}};
    }
};

}  // namespace

TEST_F(ProficiencyTest, rises_with_experience_up_to_a_cap) {
    struct {
        const char* branch;
        Int xp, level;
    } const CASES[] = {{"craft", 99, 1},     {"craft", 100, 2},   {"craft", 10199, 9},
                       {"craft", 10200, 10}, {"fishing", 919, 9}, {"fishing", 920, 10}};
    for (const auto& [branch, xp, level] : CASES) {
        know(branch, xp);
        EXPECT_EQ(Proficiency::level(state, branch), level) << xp;
    }
    Proficiency::award(state, "combat", 10000);
    Proficiency::award(state, "combat", 10000);
    EXPECT_EQ(Proficiency::xp(state, "combat"), 10200);
}

TEST_F(ProficiencyTest, is_not_written_for_nothing) {
    Proficiency::award(state, "combat", 0);
    Proficiency::award(state, "combat", -5);
    Proficiency::award(state, "juggling", 5);
    Proficiency::trade_credit(state, 0);
    EXPECT_TRUE(record().is_nothing());

    GameState without_shop;
    Proficiency::award(without_shop, "combat", 5);
    Proficiency::trade_credit(without_shop, 50);
    EXPECT_TRUE(without_shop.inventories.empty());
}

TEST_F(ProficiencyTest, in_trade_keeps_the_rest_of_ten) {
    Proficiency::trade_credit(state, 25);
    EXPECT_EQ(record(), (Dict{{"trade_value", 5}, {"trade", 2}}));
    Proficiency::trade_credit(state, 7);
    EXPECT_EQ(record(), (Dict{{"trade_value", 2}, {"trade", 3}}));
}

TEST_F(ProficiencyTest, in_fishing_goes_on_from_an_older_measure) {
    state.inventories.edit("shop")["fishing_profile"] = Dict{{"xp", 1234}};
    EXPECT_EQ(Proficiency::level(state, "fishing"), 4);
    Proficiency::award(state, "fishing", 5);
    EXPECT_EQ(record(), (Dict{{"fishing", 128}}));

    const std::pair<Int, Int> CATCHES[] = {{-50, 1}, {0, 1}, {182, 1}, {183, 2}, {1'000'000, 8}};
    for (auto [value, xp] : CATCHES) EXPECT_EQ(Proficiency::fishing_xp_for(value), xp) << value;
}

TEST_F(ProficiencyTest, has_effects_of_which_the_higher_replaces_the_lower) {
    struct {
        const char *branch, *key;
        Int xp;
        double value;
    } const CASES[] = {
        {"combat", "wear", 0, 1},
        {"combat", "wear", 100, 0.9},
        {"combat", "wear", 4900, 0.75},
        {"trade", "bargain", 0, 0},
        {"trade", "bargain", 100, 10},
        {"trade", "bargain", 10200, 25},
        {"husbandry", "health", 0, 0},
        {"husbandry", "health", 2000, 3},
        {"farming", "harvest", 0, 0},
        {"farming", "no such effect", 10200, 1},
        {"fishing", "fishing_window", 0, 0},
        {"fishing", "fishing_escape", 0, 0},
    };
    for (const auto& [branch, key, xp, value] : CASES) {
        know(branch, xp);
        EXPECT_EQ(Proficiency::effect(state, key), value) << key << xp;
    }
}

TEST_F(ProficiencyTest, makes_fish_easier_to_land) {
    const Dict fight{
        {"gain", 10.0}, {"control_seconds", 10.8}, {"loss", 6.0}, {"escape", 2.0}, {"sway", 1.0}};
    know("fishing", 920);
    const Dict easier = Proficiency::fishing_fight(state, fight);
    const std::pair<const char*, double> EXPECTED[] = {
        {"gain", 10.8},  {"control_seconds", 10},      {"loss", 5.4},
        {"escape", 2.4}, {"capture_efficiency", 1.62}, {"sway", 1}};
    for (auto [key, value] : EXPECTED) EXPECT_NEAR(easier[std::string(key)].real(), value, 1e-9) << key;
    EXPECT_EQ(fight["gain"], 10.0);
    const Dict whole = Proficiency::fishing_fight(state, Dict{{"capture_efficiency", 2}});
    EXPECT_NEAR(whole["capture_efficiency"].real(), 2.16, 1e-9);
}

TEST(Proficiency, charges_parts_of_a_unit_when_they_make_a_whole_one) {
    Dict weapon;
    std::vector<Int> charged;
    for (int step = 0; step < 10; ++step) {
        const Dict before = weapon;
        const Int foretold = Proficiency::cost(weapon, "talent_wear", 0.9);
        EXPECT_EQ(weapon, before);
        charged.push_back(Proficiency::cost(weapon, "talent_wear", 0.9, true));
        EXPECT_EQ(charged.back(), foretold);
    }
    EXPECT_EQ(charged, (std::vector<Int>{0, 1, 1, 1, 1, 1, 1, 1, 1, 1}));
    EXPECT_NEAR(weapon["talent_wear"].real(), 0, 1e-6);
}

TEST(Proficiency, tells_of_a_new_level_and_the_highest_new_talent) {
    EXPECT_EQ(Proficiency::level_message("trade", 1, 5), "交易升到5级，学会了「识货」");
    EXPECT_EQ(Proficiency::level_message("trade", 4, 5), "交易升到5级");
    EXPECT_EQ(Proficiency::level_message("trade", 5, 5), "");
}

TEST(Proficiency, checks_a_saved_record) {
    for (const Dict& sound : {Dict(), Dict{{"combat", 10200}, {"trade_value", 9}}})
        EXPECT_EQ(Proficiency::validation_error(sound), "");
    for (const Dict& damaged : {Dict{{"trade_value", 10}}, Dict{{"fishing", 921}}, Dict{{"cooking", 1}},
                                Dict{{"craft", -1}}, Dict{{"craft", 5.0}}, Dict{{7, 1}}})
        EXPECT_EQ(Proficiency::validation_error(damaged), "熟练度经验无效。") << to_text(damaged);
    EXPECT_EQ(Proficiency::validation_error(List()), "熟练度记录无效。");
}
