// What the player does with medicine and weapons at home.
#include "items/empty_shop.h"
#include "rules/combat/combat_equipment.h"
#include "rules/combat/hand_equipment.h"
#include "rules/combat/home_equipment.h"
#include "rules/combat/medical.h"
#include "rules/expedition/survival.h"

namespace {

// Health, wounds and stamina lie in the Survival record, the things in state. Medicine and drink
// need both, while arming and unloading work on state alone.
struct AtHome : EmptyShop {
    Survival player;
    using Hands = std::array<Int, 2>;
    // Main hand first, then the other; 0 is an empty hand.
    Hands hands() { return HandEquipment::slots(state); }
    std::string where(Int uid) { return state.item(uid)["inventory"]; }
    std::string treat(const std::string& medicine) { return player.use_medicine(state, add(medicine)); }
};

}  // namespace

TEST_F(AtHome, medicine_heals_one_thing_each) {
    player.health = 95;
    player.injured = true;
    const Int kits = add("medkit", {{"locked", true}});
    EXPECT_EQ(player.use_medicine(state, kits), "请先取消这件物品的留用或锁定。");
    EXPECT_EQ(treat("medkit"), "");
    // Health stops at 100, and the wound stays: it takes the bandage below to close it.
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
    // Refused medicine isn't used up. The locked medkit, the surgery kit, the second bandage and
    // the second disinfectant are left.
    EXPECT_EQ(count("medkit") + count("surgery_kit") + count("bandage") + count("disinfectant"), 4);

    state.inventories.edit("shop")["proficiency"] = Dict{{"combat", 2000}};
    player.health = 40;
    EXPECT_EQ(treat("medkit"), "");
    // Combat skill makes the medkit better: it gives 36 instead of the 30 in the fight below.
    EXPECT_EQ(player.health, 76);
}

TEST_F(AtHome, a_fight_has_rules_of_its_own) {
    Dict battle{{"health", 50}, {"medical_cooldown", 0}};
    const Int kit = add("medkit", {}, 1), other = add("medkit", {}, 1);
    EXPECT_EQ(Medical::use(state, add("disinfectant"), battle, true), "已经遇敌，来不及消毒了。");
    EXPECT_EQ(Medical::use(state, kit, battle, true), "");
    // Ten ticks are a second, so 30 is the 3 seconds of the next refusal. The whole record is
    // compared, so no other key may appear in it.
    EXPECT_EQ(battle, (Dict{{"health", 80}, {"medical_cooldown", 30}, {"action_lock", 10}}));
    EXPECT_EQ(Medical::use(state, other, battle, true), "治疗间隔为3秒，请稍候。");
    // A flag has to be a bool, so 1 won't do. A key that is missing, as injured is in battle, is
    // accepted.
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
    // Four reasons share one sentence: too little left, not clean, locked, and no water at all. A
    // uid that is nowhere gets a sentence of its own.
    for (const Int undrinkable : {little, dirty, add("water", {{"locked", true}}), add("scrap")})
        EXPECT_EQ(player.drink(state, undrinkable), "没有可饮用的水。");
    EXPECT_EQ(player.drink(state, 99), "容器已移走。");
}

TEST_F(AtHome, rounds_are_unloaded_into_storage) {
    const Int gun = add("pistol", {{"loaded", 7}, {"locked", true}}), box = add("ammo_box"),
              crate = add("crate");
    // Two stacks could take the seven rounds. They go to the one in the shop, 2 + 7 = 9, although
    // it is locked; the box keeps its 3, and the empty crate isn't touched.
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

TEST_F(AtHome, weapons_are_taken_in_hand_from_wherever_he_can_reach) {
    const Int crate = add("crate"), bag = add("bag"), bat = add("wood_spear"),
              knife = add_into(crate, "knife");
    const Int broken = add("knife", {{"durability", 0}}), mended = add_into(add("repair_bench"), "knife"),
              customers = add("knife"), food = add("meal");
    // The repair owner makes this a customer's knife, which the player may not take though it lies
    // in his shop.
    state.edit_item(customers)["state"]["repair_owner"] = "linlan";
    const struct {
        Int weapon, hand;
        const char* refusal;
    } REFUSED[] = {{knife, 2, "请选择主手或副手。"},
                   {mended, 0, "请选择店内可用的武器或盾牌。"},
                   {customers, 0, "请选择店内可用的武器或盾牌。"},
                   {food, 0, "请选择店内可用的武器或盾牌。"},
                   {999, 0, "请选择店内可用的武器或盾牌。"},
                   {broken, 0, "请选择可用武器或盾牌。"}};
    for (const auto& [weapon, hand, refusal] : REFUSED)
        EXPECT_EQ(HomeEquipment::equip(state, weapon, hand), refusal) << weapon;
    EXPECT_EQ(hands(), (Hands{0, 0}));

    EXPECT_EQ(HomeEquipment::equip(state, knife, 0), "");
    EXPECT_EQ(HomeEquipment::equip(state, bat, 1), "");
    EXPECT_EQ(state.inventories[inside(bag)]["combat_loadout"], (List{knife, bat}));
    // The knife is already in the main hand, so the two weapons change hands and nothing is put
    // down.
    EXPECT_EQ(HomeEquipment::equip(state, knife, 1), "");
    EXPECT_EQ(hands(), (Hands{bat, knife}));
    // It breaks while he holds it: it stays where it is but can't be chosen anew.
    state.edit_item(bat)["state"]["durability"] = 0;
    EXPECT_EQ(HomeEquipment::equip(state, bat, 1), "请选择可用武器或盾牌。");

    // What he held changes places with what he takes, if it fits there.
    const Int other = add_into(crate, "knife");
    EXPECT_EQ(HomeEquipment::equip(state, other, 1), "");
    EXPECT_EQ(where(knife), inside(crate));
    // In one by two cells the place the knife leaves isn't enough for the spear. The whole change
    // is refused, and both hands stay as they were.
    set_grid(crate, {1, 2});
    EXPECT_EQ(HomeEquipment::equip(state, knife, 0), "卸下的装备没地方放了，腾出一点空间再试吧。");
    EXPECT_EQ(hands(), (Hands{bat, other}));
    // Uid 0 empties the hand, and what was in it goes to the shop.
    EXPECT_EQ(HomeEquipment::equip(state, 0, 0), "");  // broken or not
    EXPECT_EQ(where(bat), "shop");
    EXPECT_EQ(state.inventories[inside(bag)]["combat_loadout"], (List{0, other}));
}

// Out in the town, between two fights: only what he asks for moves.
TEST_F(AtHome, the_bag_arms_him_at_once) {
    const Int bag = add("bag"), pistol = add_into(bag, "pistol"), knife = add_into(bag, "knife");
    add_into(bag, "ammo", {}, 5);
    EXPECT_EQ(CombatEquipment::toggle(state, inside(bag), pistol), "");
    EXPECT_EQ(hands(), (Hands{pistol, 0}));
    EXPECT_EQ(where(knife), inside(bag));
    EXPECT_EQ(CombatEquipment::preload_all(state, inside(bag)), "");
    EXPECT_EQ(state_of(pistol)["loaded"], 5);
    EXPECT_EQ(CombatEquipment::preload_all(state, inside(bag)), "弹匣已满或缺少对应弹药。");
    // Names a weapon in hand only if nothing is loaded and the bag has no rounds for it. With 5
    // loaded the answer is 0, with none it is the pistol, and 7 rounds in the bag make it 0 again.
    EXPECT_EQ(CombatEquipment::empty_weapon(state, inside(bag)), 0);
    state.edit_item(pistol)["state"]["loaded"] = 0;
    EXPECT_EQ(CombatEquipment::empty_weapon(state, inside(bag)), pistol);
    add_into(bag, "ammo", {}, 7);
    EXPECT_EQ(CombatEquipment::empty_weapon(state, inside(bag)), 0);
    EXPECT_EQ(CombatEquipment::preload_all(state, inside(bag)), "");
    EXPECT_EQ(CombatEquipment::toggle(state, inside(bag), pistol), "");
    EXPECT_EQ(hands(), (Hands{0, 0}));
}
