/*
 * Taps through an open bag, in a fight and while planning, and checks what it asks for and what it
 * shows. The fixture keeps a shop, a bag and a battle record; open builds a new page and notes its
 * signals, and show hands the page the present record. A test that changes battle has to call show
 * before it looks. Reading the notes with heard also clears them, so a check sees only the taps
 * since the last one.
 */
#include "screens/combat/combat_backpack.h"

#include "base/text.h"
#include "engine/player.h"
#include "items/empty_shop.h"
#include "rules/combat/combat_equipment.h"

namespace {

// A bag that is open on the screen, and somebody who notes what is asked for.
struct ABackpack : Player {
    // EmptyShop is itself a test fixture and can't be made without a body. The empty one lets it
    // serve as a plain member, since Player is already the fixture here.
    struct World : EmptyShop {
        void TestBody() override {}
    } world;
    GameState& state = world.state;
    const Int bag = world.add("bag");
    const std::string inside = world.inside(bag);
    Dict battle = Combat::new_battle_five("homes", 100, 1, 2);
    CombatBackpack* pack = nullptr;

    Int carry(const std::string& kind, const Dict& properties = {}, Int quantity = 1) {
        return world.add_into(bag, kind, properties, quantity);
    }
    void open(CombatBackpack::Moment moment) {
        if (pack) pack->free();
        pack = &root.add<CombatBackpack>(moment);
        pack->fill();
        const auto note = [this](const char* what, Signal<Int>& chosen) {
            root.on(chosen, [this, what](Int uid) { log += format_text("%s %d ", what, uid); });
        };
        note("weapon", pack->weapon_selected);
        note("armor", pack->armor_selected);
        note("medicine", pack->medicine_selected);
        note("throw", pack->throwable_selected);
        show();
    }
    void show() { pack->refresh(std::make_shared<ShownFight>(state, inside, battle)); }
    template <class T = TouchActionButton>
    T& part(const std::string& name) {
        return *pack->find_below<T>(name);
    }
    void tap_thing(Int uid) {
        auto& grid = part<CombatInventoryGrid>("CombatBackpackGrid");
        const Point corner = grid.window_rect().position;
        // The grid is asked where the item's cell is drawn, so the tap finds the item wherever the
        // bag has put it.
        tap(corner + grid.area(cell_of(state.item(uid))).center());
        wait(0.05);
    }
    std::string status(Int hand) { return part(format_text("PackHand_%d", hand)).tooltip; }
};

}  // namespace

TEST_F(ABackpack, tells_what_the_player_has_chosen) {
    const Int pistol = carry("pistol", {{"loaded", 3}}), coat = carry("padded_coat"), kit = carry("medkit"),
              grenade = carry("grenade", {}, 2), scrap = carry("scrap"), knife = carry("knife");
    battle.set("slots", List{Dict{{"uid", 0}, {"equip", 0}, {"reload", 0}},
                             Dict{{"uid", 0}, {"equip", 0}, {"reload", 0}}});
    battle.set("weapon_cooldowns", Dict());
    const std::vector<Int> things{pistol, coat, kit, grenade, scrap, knife};
    open(CombatBackpack::Moment::fight);
    for (const Int uid : things) tap_thing(uid);
    // Six taps but five notes: scrap has no use in a fight and stays silent.
    EXPECT_EQ(heard(), format_text("weapon %d armor %d medicine %d throw %d weapon %d ", pistol, coat, kit,
                                   grenade, knife));
    open(CombatBackpack::Moment::planning);
    tap_thing(grenade);
    EXPECT_EQ(heard(), "");

    // With an inspector set, a tap means looking, for the pistol too, and no signal is sent.
    pack->item_inspector = [this](Int uid) { log += format_text("look %d ", uid); };
    tap_thing(scrap);
    tap_thing(pistol);
    EXPECT_EQ(heard(), format_text("look %d look %d ", scrap, pistol));
}

TEST_F(ABackpack, says_how_ready_the_hands_are) {
    const Int pistol = carry("pistol", {{"loaded", 3}}), shield = carry("plank_shield");
    // Times are in ticks, ten to a second, so 7 is shown as 0.7.
    battle.set("slots", List{Dict{{"uid", pistol}, {"equip", 0}, {"reload", 0}},
                             Dict{{"uid", shield}, {"equip", 7}, {"reload", 0}}});
    battle.set("weapon_cooldowns", Dict{{pistol, 7}});
    open(CombatBackpack::Moment::fight);
    EXPECT_EQ(status(0), "左手 · 旧手枪\n弹药 3/6 · 0.7 秒");
    EXPECT_EQ(status(1).substr(status(1).find('\n') + 1), "装备中 0.7 秒");
    // A running reload is shown instead of rounds and cooldown, though both are still in the
    // record.
    battle.edit("slots")[0]["reload"] = 15;
    battle.edit("slots")[1]["equip"] = 0;
    show();
    EXPECT_EQ(status(0), "左手 · 旧手枪\n装填 1.5 秒");
    EXPECT_NE(status(1).find("格挡"), std::string::npos);
    battle.edit("slots")[0]["reload"] = 0;
    open(CombatBackpack::Moment::planning);
    EXPECT_EQ(status(0), "左手 · 旧手枪\n弹药 3 / 6");
    EXPECT_FALSE(part("ArmorSlot").enabled());
}

// The record changes ten times a second, also while a finger is on a button.
TEST_F(ABackpack, keeps_a_held_button_and_an_open_list) {
    const Int bandage = carry("bandage", {}, 2);
    open(CombatBackpack::Moment::fight);
    EXPECT_FALSE(part("InjuryBadge").visible());
    battle.set("injured", true);
    show();
    tap(part("InjuryBadge"));
    EXPECT_TRUE(part<Label>("InjuryDetails").on_screen());

    pack->category = "药品";
    show();
    const Point place = part(format_text("Quick_%d", bandage)).window_rect().center();
    touch(pressed, place);
    // A new tick between press and release refreshes the page under the finger. If that replaced
    // the button, the press would be lost and nothing asked for.
    battle.set("ticks", 1);
    show();
    touch(released, place);
    EXPECT_EQ(heard(), format_text("medicine %d ", bandage));
    // The page only asks for the bandage and doesn't use it up, so there are still two.
    EXPECT_EQ(part(format_text("Quick_%d", bandage)).caption(), "清除受伤\n×2");
}
