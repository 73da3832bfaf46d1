/*
 * Checks that weapon profiles agree with the catalogue, how durability changes them, the texts
 * made from them, and the roster that names a weapon family and a featured weapon for a day.
 * Weapons::profile works from the item's kind and state together, while base_profile needs the
 * kind alone.
 */
#include "rules/items/weapons.h"

#include <gtest/gtest.h>

#include "rules/items/item_catalog.h"
#include "rules/items/weapon_roster.h"

namespace {

// With no state given, the durability is missing and is read as full: the texts below say 100 /
// 100.
Dict weapon(const std::string& kind, const Dict& state = {}) {
    return Dict{{"kind", kind}, {"state", state}};
}

}  // namespace

TEST(Weapons, have_a_profile_if_the_catalogue_calls_them_so) {
    // Both directions are checked: a weapon without a profile fails, and so does a profile for
    // something in another category.
    for (const ItemDefinition& definition : ItemCatalog::definitions())
        EXPECT_EQ(Weapons::base_profile(definition.kind) != nullptr, definition.category == "weapon")
            << definition.kind;
    EXPECT_FALSE(Weapons::profile(weapon("bag")).usable);
    // The two texts are joined, so both must be empty for the bag.
    EXPECT_EQ(Weapons::headline(weapon("bag")) + Weapons::description(weapon("bag")), "");
}

TEST(Weapons, slow_down_when_worn_and_fail_when_broken) {
    struct {
        Int durability;
        double interval, reload;
        // The limit is 30: at 30 the pistol is as good as new, at 29 both times grow by half, 1 to
        // 1.5 and 2 to 3. At 0 it can't be used, but it isn't called worn and its times are the
        // plain ones.
        bool usable, worn;
    } const CASES[] = {{30, 1, 2, true, false}, {29, 1.5, 3, true, true}, {0, 1, 2, false, false}};
    for (const auto& [durability, interval, reload, usable, worn] : CASES) {
        const WeaponProfile pistol = Weapons::profile(weapon("pistol", Dict{{"durability", durability}}));
        EXPECT_EQ(pistol.interval, interval) << durability;
        EXPECT_EQ(pistol.reload, reload) << durability;
        EXPECT_EQ(pistol.usable, usable) << durability;
        EXPECT_EQ(pistol.worn, worn) << durability;
    }
}

TEST(Weapons, describe_themselves) {
    EXPECT_EQ(Weapons::headline(weapon("plank_shield")), "攻击伤害 0 · 减少 20% 直接伤害");
    EXPECT_EQ(Weapons::headline(weapon("wood_bow")), "单次伤害 18 · 攻击间隔 0.1 秒");
    // The durability picks the lines: 12 brings the warning about slower attacks, 0 the one that
    // it can't be used, and full durability neither. The loaded rounds come from the state as
    // well.
    const std::pair<Dict, const char*> CASES[] = {
        {weapon("riot_shield"),
         "攻击伤害 0 · 格挡装备\n等级 3 · 需要同级维修台\n耐久 100 / 100\n"
         "减少 50% 直接伤害，每 2 次格挡消耗 1 点耐久；双盾取较强的一面。"},
        {weapon("machete", Dict{{"durability", 12}}),
         "单次伤害 20 · 攻击间隔 2.0 秒\n等级 1 · 耐久 12 / 100 · 需要同级维修台\n"
         "横扫：命中攻击范围内全部可攻击目标，耐久按挥击次数计算，不按命中数量计算。\n"
         "攻击范围 1.8 米，不消耗弹药。\n耐久低于 30：攻击和换弹耗时增加 50%，无随机炸膛。\n"
         "每 1 次攻击消耗 1 点耐久；本场降到 0，战后停用。"},
        {weapon("wood_bow"),
         "单次伤害 18 · 攻击间隔 0.1 秒\n等级 1 · 耐久 100 / 100 · 需要同级维修台\n"
         "使用箭 · 每次拉弓 2.2 秒 · 射程 14.0 米，卸下取消拉弓。\n"
         "每 1 次攻击消耗 1 点耐久；本场降到 0，战后停用。"},
        {weapon("revolver", Dict{{"durability", 0}, {"loaded", 4}}),
         "单次伤害 28 · 攻击间隔 1.3 秒\n等级 2 · 耐久 0 / 100 · 需要同级维修台\n射程 17.0 米\n"
         "使用手枪弹 · 弹匣 6 发 · 已装 4 发 · 换弹 3.5 秒\n武器耐久耗尽无法使用，请尽快维修或更换。\n"
         "每 1 次攻击消耗 1 点耐久；本场降到 0，战后停用。"},
    };
    for (const auto& [item, text] : CASES) EXPECT_EQ(Weapons::description(item), text);
}

TEST(WeaponRoster, turns_daily) {
    struct {
        // Days 1 and 7 have the same family but feature different knives, so the featured weapon
        // turns more slowly than the family. Days 2 and 26 are four rounds of six days apart and
        // feature the same halberd.
        Int day;
        const char *family, *featured;
    } const CASES[] = {{1, "短刀砍刀", "boning_knife"},
                       {2, "长柄", "halberd"},
                       {6, "盾牌", "shield"},
                       {7, "短刀砍刀", "knife"},
                       {26, "长柄", "halberd"}};
    for (const auto& [day, family, featured] : CASES) {
        EXPECT_EQ(WeaponRoster::family_on(day).name, family) << day;
        EXPECT_EQ(WeaponRoster::featured_on(day), featured) << day;
    }
}
