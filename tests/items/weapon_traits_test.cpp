/*
 * Checks what traits do to a weapon: the profile they change, the pool a kind may draw from, how a
 * craftsman's level shifts the draw, the chance rolls, the wording, and which saved lists are
 * refused. Items are built by hand as plain Dicts, with the traits under state.weapon_traits.
 * WeaponTraits::chance writes its counter, trait_rolls, into the same state, so a series of rolls
 * depends on the item it is given and goes on from one call to the next.
 */
#include "rules/items/weapon_traits.h"

#include <gtest/gtest.h>
#include <map>
#include <set>

#include "base/text.h"

namespace {

Dict trait(const std::string& id, Int rank) { return Dict{{"id", id}, {"rank", rank}}; }

// The uid has a part in the chance rolls: items with the same uid and traits roll alike, and with
// another uid they don't.
Dict weapon(const std::string& kind, const List& traits, Int uid = 1) {
    return Dict{{"uid", uid}, {"kind", kind}, {"state", Dict{{"weapon_traits", traits}}}};
}

}  // namespace

TEST(WeaponTraits, change_how_a_weapon_fights) {
    EXPECT_EQ(Weapons::profile(weapon("pistol", {trait("attack", 3)})).damage, 23);
    EXPECT_EQ(Weapons::profile(weapon("knife", {trait("reach", 2)})).range_cm, 168);
    const WeaponProfile bow = Weapons::profile(weapon("wood_bow", {trait("reload", 2), trait("speed", 1)}));
    EXPECT_NEAR(bow.reload, 1.6, 1e-9);
    // A plain riot shield stops 50% of direct damage; rank 3 brings it to 65%. Fractions are
    // compared within 1e-9, as a double can't hold them exactly.
    EXPECT_NEAR(Weapons::profile(weapon("riot_shield", {trait("block", 3)})).block, 0.65, 1e-9);
    EXPECT_EQ(Weapons::headline(weapon("metal_shield", {trait("block", 3)})),
              "攻击伤害 0 · 减少 60% 直接伤害");
}

TEST(WeaponTraits, suit_the_weapon) {
    struct {
        const char* kind;
        std::size_t count;
        // These are the ends of the pool, so its order is checked too. The "first" in the last
        // column is the id of a trait, not a place.
        const char *first, *last;
    } const CASES[] = {
        {"pistol", 11, "attack", "first"},       {"shotgun", 11, "attack", "first"},
        {"wood_bow", 11, "attack", "penetrate"}, {"rifle", 12, "attack", "first"},
        {"knife", 12, "attack", "recover"},      {"shield", 4, "block", "reflect"},
    };
    for (const auto& [kind, count, first, last] : CASES) {
        // base_profile gives null for what is no weapon, so CASES may only name weapons.
        const std::vector<std::string> pool = WeaponTraits::pool(*Weapons::base_profile(kind));
        EXPECT_EQ(pool.size(), count) << kind;
        EXPECT_EQ(pool.front(), first) << kind;
        EXPECT_EQ(pool.back(), last) << kind;
    }
}

TEST(WeaponTraits, come_more_and_better_from_a_good_craftsman) {
    for (const char* kind : {"shield", "rifle"}) {
        const WeaponProfile& profile = *Weapons::base_profile(kind);
        std::map<Int, double> traits, ranks;  // by crafter level
        for (Int level : {1, 10}) {
            // Each level starts from the same seed, so the averages come out the same on every
            // run.
            Random random(7);
            for (int made = 0; made < 2000; ++made) {
                const List drawn = WeaponTraits::generate(profile, level, random);
                EXPECT_EQ(WeaponTraits::validation_error(weapon(kind, drawn)), "");
                // Every weapon adds a 2000th of its number of traits, which makes the sum an
                // average.
                traits[level] += static_cast<double>(drawn.size()) / 2000;
                // Only the first trait's rank is counted. There has to be one: an empty list would
                // already have failed the validation above.
                ranks[level] += drawn[0]["rank"].number() / 2000;
            }
        }
        // At level 1, 2000 weapons carry about 2800 traits; at level 10 about 4700. The shield
        // draws from 4 traits and the rifle from 12, yet both must keep to the same averages.
        EXPECT_NEAR(traits[1], 1.40, 0.05);
        EXPECT_NEAR(ranks[1], 1.35, 0.05);
        EXPECT_NEAR(traits[10], 2.35, 0.05);
        EXPECT_NEAR(ranks[10], 2.05, 0.05);
    }
}

TEST(WeaponTraits, by_chance_roll_the_same_from_the_same_save) {
    Dict plain = weapon("knife", {trait("attack", 1)});
    // Without the trait nothing is rolled, so the counter isn't even begun.
    EXPECT_FALSE(WeaponTraits::chance(plain, "durable"));
    EXPECT_FALSE(plain["state"].has("trait_rolls"));

    // The copy is taken before the first roll, so both start at the same point of the same series.
    Dict one = weapon("knife", {trait("durable", 3)}), again = one;
    Dict other = weapon("knife", {trait("durable", 3)}, 2);
    Int successes = 0, differences = 0;
    for (int roll = 0; roll < 1000; ++roll) {
        const bool works = WeaponTraits::chance(one, "durable");
        EXPECT_EQ(WeaponTraits::chance(again, "durable"), works);
        differences += WeaponTraits::chance(other, "durable") != works;
        successes += works;
    }
    // The counter goes up with each roll, whether it succeeds or not.
    EXPECT_EQ(one["state"]["trait_rolls"], 1000);
    // Rank 3 works in 30% of the rolls, about 300 of 1000.
    EXPECT_NEAR(static_cast<double>(successes), 300, 50);
    // Two unrelated series at 30% differ in 2 × 0.3 × 0.7 = 42% of the rolls, about 420, which
    // leaves ample room above 300.
    EXPECT_GT(differences, 300);
}

TEST(WeaponTraits, are_named_in_short_and_at_length) {
    const Dict knife = weapon("knife", {trait("attack", 2), trait("durable", 1)});
    EXPECT_EQ(WeaponTraits::summary(knife), "攻击Ⅱ · 耐用Ⅰ");
    // With true, each trait gets a line of its own and its effect in figures.
    EXPECT_EQ(WeaponTraits::summary(knife, true), "攻击Ⅱ：伤害提高20%\n耐用Ⅰ：10%概率不损耗耐久");
    EXPECT_EQ(WeaponTraits::summary(weapon("rifle", {trait("penetrate", 3)}), true),
              "穿透Ⅲ：60%概率穿透一个后方目标，后方目标受到60%伤害");
}

TEST(WeaponTraits, are_checked_in_a_save) {
    // The first message is for a wrong number of traits, which includes one trait on a bag; the
    // second is for a trait that is repeated, ranked too high, unfit for the weapon or not a Dict.
    const char *number = "武器词条数量无效。", *wrong = "武器词条无效。";
    const std::pair<Dict, std::string> CASES[] = {
        {weapon("pistol", {trait("attack", 1), trait("first", 3)}), ""},
        {weapon("pistol", {}), number},
        {weapon("bag", {trait("attack", 1)}), number},
        {weapon("pistol", {trait("attack", 1), trait("speed", 1), trait("reach", 1), trait("light", 1)}),
         number},
        {weapon("pistol", {trait("attack", 1), trait("attack", 2)}), wrong},
        {weapon("pistol", {trait("attack", 4)}), wrong},
        {weapon("pistol", {trait("bleed", 1)}), wrong},
        {weapon("pistol", {"attack"}), wrong},
    };
    for (const auto& [item, error] : CASES)
        EXPECT_EQ(WeaponTraits::validation_error(item), error) << to_text(item);

    Dict rolled = weapon("pistol", {trait("attack", 1)});
    rolled.edit()["state"]["trait_rolls"] = -1;
    EXPECT_EQ(WeaponTraits::validation_error(rolled), "武器词条随机记录无效。");
    // A missing list passes, though an empty one is refused, and without the list the negative
    // counter is no longer looked at.
    rolled.edit()["state"].erase("weapon_traits");
    EXPECT_EQ(WeaponTraits::validation_error(rolled), "");
}
