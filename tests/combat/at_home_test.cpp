// What the player does with medicine and weapons at home.
#include "items/empty_shop.h"
#include "rules/combat/home_equipment.h"
#include "rules/combat/medical.h"
#include "rules/expedition/survival.h"

namespace {

struct AtHome : EmptyShop {
    Survival player;
    std::string treat(const std::string& medicine) { return player.use_medicine(state, add(medicine)); }
};

}  // namespace

TEST_F(AtHome, medicine_heals_one_thing_each) {
    player.health = 95;
    player.injured = true;
    const Int kits = add("medkit", {{"locked", true}});
    EXPECT_EQ(player.use_medicine(state, kits), "请先取消这件物品的留用或锁定。");
    EXPECT_EQ(treat("medkit"), "");
    EXPECT_EQ(player.health, 100);
    EXPECT_TRUE(player.injured);
    EXPECT_EQ(treat("surgery_kit"), "生命已满，不需要治疗。");
    EXPECT_EQ(treat("bandage"), "");
    EXPECT_FALSE(player.injured);
    EXPECT_EQ(treat("bandage"), "没有需要包扎的伤口。");
    EXPECT_EQ(treat("disinfectant"), "");
    EXPECT_EQ(treat("disinfectant"), "已经消毒，下一场战斗会生效。");
    EXPECT_EQ(treat("antibiotics"), "请选择绷带、急救包或消毒液。");
    EXPECT_EQ(player.use_medicine(state, 999), "找不到药物。");
    EXPECT_EQ(count("medkit") + count("surgery_kit") + count("bandage") + count("disinfectant"), 4);

    state.inventories.edit("shop")["proficiency"] = Dict{{"combat", 2000}};
    player.health = 40;
    EXPECT_EQ(treat("medkit"), "");
    EXPECT_EQ(player.health, 76);
}

TEST_F(AtHome, a_fight_has_rules_of_its_own) {
    Dict battle{{"health", 50}, {"medical_cooldown", 0}};
    const Int kit = add("medkit", {}, 1), other = add("medkit", {}, 1);
    EXPECT_EQ(Medical::use(state, add("disinfectant"), battle, true), "请在战前消毒。");
    EXPECT_EQ(Medical::use(state, kit, battle, true), "");
    EXPECT_EQ(battle, (Dict{{"health", 80}, {"medical_cooldown", 30}, {"action_lock", 10}}));
    EXPECT_EQ(Medical::use(state, other, battle, true), "治疗间隔为3秒，请稍候。");
    EXPECT_EQ(Medical::validation_error(Dict{{"injured", 1}}), "受伤或消毒状态无效。");
    EXPECT_EQ(Medical::validation_error(Dict{{"injury_hits", -1}}), "受伤判定记录无效。");
    EXPECT_EQ(Medical::validation_error(battle), "");
}

TEST_F(AtHome, clean_water_refreshes) {
    player.stamina = 95;
    const Int bottle = add("water"), little = add("water", {{"liquid_ml", 200}}), dirty = add("raw_water");
    EXPECT_EQ(player.drink(state, bottle), "");
    EXPECT_EQ(state_of(bottle)["liquid_ml"], 750);
    EXPECT_EQ(player.stamina, 100);
    EXPECT_EQ(player.meal_hint(), "今日食物 0 / 3份");
    for (const Int undrinkable : {little, dirty, add("water", {{"locked", true}}), add("scrap")})
        EXPECT_EQ(player.drink(state, undrinkable), "没有可饮用的水。");
    EXPECT_EQ(player.drink(state, 99), "容器已移走。");
}

TEST_F(AtHome, rounds_are_unloaded_into_storage) {
    const Int gun = add("pistol", {{"loaded", 7}, {"locked", true}}), box = add("ammo_box"),
              crate = add("crate");
    const Int free = add_into(box, "ammo", {}, 3), kept = add("ammo", {{"locked", true}}, 2);
    set_grid(box, {1, 1});
    EXPECT_EQ(HomeEquipment::unload(state, add("knife")).error, "这件武器不使用弹药。");
    EXPECT_EQ(HomeEquipment::unload(state, add("pistol")).error, "武器里没有已装填的弹药。");
    EXPECT_EQ(HomeEquipment::unload(state, add_into(add("repair_bench"), "pistol", {{"loaded", 1}})).error,
              "请选择自己的店内武器。");
    EXPECT_EQ(HomeEquipment::unload(state, gun).message, "已卸下手枪弹×7，放入店铺或储物箱。");
    EXPECT_EQ(quantity(free), 3);
    EXPECT_EQ(quantity(kept), 9);
    EXPECT_EQ(state.contents(inside(crate)).size(), 0u);
    EXPECT_EQ(state_of(gun)["loaded"], 0);
}
