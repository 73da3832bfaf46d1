/*
 * Pins down the trait rules of rats and chickens: which traits may stand together, what they do to
 * feed, meat and eggs, how they are drawn and inherited, and how saved male rats lose what a male
 * can't have. The helpers build bare animal values without a shop, so the trait functions are
 * called on plain data. Luck comes from fixed seeds and counted days, and its shares are compared
 * within a tolerance.
 */
#include <gtest/gtest.h>

#include "base/text.h"
#include "rules/livestock/chicken_traits.h"
#include "rules/livestock/rat_traits.h"
#include "rules/livestock/rat_traits_migration.h"

namespace {

// Builds a grown, healthy animal. The entries of more are set last, so {"growth", 2} replaces the
// default 3.
Dict animal(const std::string& kind, const std::string& sex, const List& traits, Dict more = {}) {
    Dict state{{"sex", sex}, {"traits", traits}, {"growth", 3}, {"health", 100}};
    for (const auto& [key, value] : more.dict()) state.set(key, value);
    return Dict{{"uid", 7}, {"kind", kind}, {"state", state}};
}

Dict hen(const List& traits, Dict more = {}) { return animal("chicken", "female", traits, more); }

// How many of 2000 nights bring so many eggs, in percent.
std::vector<Int> egg_shares(const Value& layer) {
    // Only the day changes between the calls. The egg count is used as an index, so it must stay
    // within 0 to 2.
    std::vector<Int> nights(3);
    for (Int day = 1; day <= 2000; ++day)
        ++nights[static_cast<std::size_t>(ChickenTraits::egg_count(layer, day))];
    // 2000 nights divided by 20 give per cent, rounded down: 749 nights become 37.
    for (Int& count : nights) count /= 20;
    return nights;
}

}  // namespace

TEST(RatTraits, go_together_or_not) {
    struct {
        List selected;
        const char* added;
        const char* sex;
        bool compatible;
    } const CASES[] = {{{}, "milk", "", true},
                       {{}, "milk", "male", false},
                       {{}, "infertile", "male", true},
                       {{}, "prolific", "", false},  // a hen's
                       {{"few"}, "extra", "female", false},
                       {{"many"}, "quick_pregnancy", "female", true},
                       {{"many", "quick_pregnancy"}, "infertile", "female", false},
                       {{"many", "quick_pregnancy"}, "picky", "female", true},
                       {{"picky"}, "picky", "", false},
                       {{"picky", "hardy", "gentle"}, "active", "", false}};
    // Adding a trait to a selection must be judged like checking the finished list, so both
    // functions share one expectation. Among the refused are a repeated trait and a fourth one
    // beside three.
    for (const auto& [selected, added, sex, compatible] : CASES) {
        EXPECT_EQ(RatTraits::compatible(selected, added, sex), compatible) << to_text(selected) << added;
        List both = selected;
        both.push(added);
        EXPECT_EQ(RatTraits::valid(both, sex), compatible) << to_text(both);
    }
    EXPECT_FALSE(RatTraits::valid(Value()));
    EXPECT_FALSE(RatTraits::valid(List{5}));
}

TEST(RatTraits, of_females_do_nothing_in_a_male) {
    const Dict father = animal("rat", "male", {"milk", "glutton", "meaty"});
    const Dict mother = animal("rat", "female", {"milk", "glutton"});
    EXPECT_EQ(RatTraits::names(father), "贪吃 · 肉实");
    EXPECT_FALSE(RatTraits::has(father, "milk"));
    // The father carries milk without using it, so glutton alone gives 1.25, while the mother pays
    // for both: 1.25 * 1.15 = 1.4375.
    EXPECT_DOUBLE_EQ(RatTraits::multiplier(father, &AnimalTrait::feed), 1.25);
    EXPECT_DOUBLE_EQ(RatTraits::multiplier(mother, &AnimalTrait::feed), 1.25 * 1.15);
    // A chicken gets the neutral factor 1, even with a trait name that rats know.
    EXPECT_DOUBLE_EQ(RatTraits::multiplier(hen({"glutton"}), &AnimalTrait::feed), 1);
    EXPECT_DOUBLE_EQ(RatTraits::meat_ratio(father), 0.66);
    EXPECT_DOUBLE_EQ(RatTraits::meat_ratio(mother), 0.6);
    // What is no trait at all stays for the check of the save to find.
    EXPECT_EQ(RatTraits::for_sex(List{"milk", "wings", 3, "picky"}, "male"), (List{"wings", 3, "picky"}));
}

TEST(AnimalTraits, are_drawn_so_that_they_go_together) {
    Random random(5);
    std::vector<Int> by_count(4);
    for (int born = 0; born < 2000; ++born) {
        const char* sex = born % 2 == 0 ? "male" : "female";
        List rat = RatTraits::random_traits(random, -1, sex);
        ++by_count[static_cast<std::size_t>(rat.size())];
        ASSERT_TRUE(RatTraits::valid(rat, sex)) << to_text(rat);
        // These extra draws advance the same generator, so adding or removing one shifts the
        // numbers counted above.
        ASSERT_EQ(RatTraits::random_traits(random, 2, sex).size(), 2);
        ASSERT_EQ(RatTraits::random_traits(random, 9).size(), 3);

        List chicken = ChickenTraits::random_traits(random, sex, 3);
        ASSERT_TRUE(ChickenTraits::valid(chicken)) << to_text(chicken);
        if (born % 2 == 0) ASSERT_FALSE(chicken.contains("reliable"));
    }
    // Of 2000 rats 15, 50, 30 and 5 per cent have 0, 1, 2 and 3 traits.
    const Int expected[] = {300, 1000, 600, 100};
    for (std::size_t count = 0; count < 4; ++count) EXPECT_NEAR(by_count[count], expected[count], 90);
}

TEST(RatTraits, are_inherited) {
    Random random(8);
    Int from_both = 0;
    for (int pup = 0; pup < 500; ++pup) {
        List son = RatTraits::inherit(List{"glutton", "fast"}, List{"milk", "small"}, random, "male");
        ASSERT_TRUE(RatTraits::valid(son, "male")) << to_text(son);
        ASSERT_GE(son.size(), 1);
        // Milk can't show in a son, so small is the only proof of the second parent. 400 of 500
        // means that four in five take from both sides.
        from_both += (son.contains("glutton") || son.contains("fast")) && son.contains("small");
        if (son.size() == 1) ASSERT_TRUE(List({"glutton", "fast", "small"}).contains(son[0]));
        // Parents without any: the pup has its own.
        ASSERT_GE(RatTraits::inherit(List(), List{"milk"}, random, "male").size(), 1);
    }
    EXPECT_NEAR(from_both, 400, 40);  // whoever has more than one
}

// The row with prolific at life_age 35 combines two chances. One or two eggs are equally likely,
// and each egg then comes with a chance of one half: none is 1/4 + 1/8 = 37.5 per cent, one is 1/4
// + 1/4 = 50, two is 1/8 = 12.5.
TEST(ChickenTraits, decide_how_many_eggs_there_are) {
    struct {
        Dict layer;
        std::vector<Int> percent;  // of nights with 0, 1 and 2 eggs
    } const LAYERS[] = {{hen({}), {0, 100, 0}},
                        {hen({"prolific"}), {0, 50, 50}},
                        {hen({"frequent"}), {0, 75, 25}},
                        {hen({"poor_layer"}), {50, 50, 0}},
                        {hen({}, {{"life_age", 35}}), {50, 50, 0}},
                        {hen({"prolific"}, {{"life_age", 35}}), {37, 50, 12}},
                        {hen({}, {{"health", 59}}), {100, 0, 0}},
                        {hen({"reliable"}, {{"health", 40}}), {0, 100, 0}},
                        {hen({"reliable"}, {{"health", 39}}), {100, 0, 0}},
                        {hen({}, {{"growth", 2}}), {100, 0, 0}},
                        {hen({}, {{"dead", true}}), {100, 0, 0}},
                        {animal("chicken", "male", {"prolific"}), {100, 0, 0}}};
    for (const auto& [layer, percent] : LAYERS) {
        const std::vector<Int> shares = egg_shares(layer);
        for (std::size_t eggs = 0; eggs < 3; ++eggs)
            EXPECT_NEAR(shares[eggs], percent[eggs], 4) << to_text(layer["state"]) << eggs;
    }
}

TEST(RatTraitsMigration, finds_males_wherever_they_are_kept) {
    // Only what a male rat can't have is taken away: the female keeps milk and the hen keeps
    // prolific.
    const Dict old_male = animal("rat", "male", {"milk", "picky"}), male = animal("rat", "male", {"picky"});
    const Dict female = animal("rat", "female", {"milk"});
    // A pending find is changed only if it carries returned_uid; the old_male listed beside it is
    // expected back as it was.
    auto returned = [](Dict find) {
        find.set("returned_uid", 9);
        return find;
    };
    auto world = [&](const Dict& rat) {
        return Dict{{"items", Dict{{1, rat}, {2, female}, {3, hen({"prolific"})}}},
                    {"customers", List{Dict{{"offers", List{female, rat}}}, Dict()}},
                    {"exploration", Dict{{"insurance", Dict{{"items", Dict{{4, rat}}}}},
                                         {"pending", List{returned(rat), old_male}}}}};
    };
    // The receipt holds a whole earlier world under before, which is migrated too, while the
    // damaged after and the token pass through.
    auto with_receipt = [&](Dict snapshot, const Dict& rat) {
        Dict receipt{{"before", world(rat)}, {"after", "damaged"}, {"token", 5}};
        snapshot.set("inventories", Dict{{"shop", Dict{{"merchant_reset", receipt}}}});
        return snapshot;
    };
    Value snapshot = with_receipt(world(old_male), old_male);
    RatTraitsMigration::migrate(snapshot);
    EXPECT_EQ(snapshot, with_receipt(world(male), male));

    // A snapshot without animals must not gain empty entries.
    Value bare = Dict();
    RatTraitsMigration::migrate(bare);
    EXPECT_EQ(bare, Dict());
}
