// Fights, tick by tick. After every action the record is judged as if it had come out of a save.
#include "base/chance.h"
#include "base/text.h"
#include "items/empty_shop.h"
#include "rules/combat/battle_waves.h"
#include "rules/combat/combat.h"
#include "rules/combat/combat_audio_events.h"
#include "rules/combat/combat_equipment.h"
#include "rules/combat/combat_weapon_traits.h"
#include "rules/combat/enemies.h"
#include "rules/combat/hand_equipment.h"
#include "rules/items/proficiency.h"

namespace {

struct AFight : EmptyShop {
    Int bag = add("bag");
    Dict battle;

    AFight() {
        set_grid(bag, Cell(24, 24));
        fight_against({"walker"});
    }

    // All of them there from the start, where the first of a fight begin.
    void fight_against(const std::vector<std::string>& kinds, Int distance = 1200) {
        battle = Combat::new_battle("homes");
        battle.set("wave_version", 0);  // no roster to be judged by
        List enemies;
        for (const std::string& kind : kinds) {
            Value enemy = battle["enemies"][0];
            enemy.set("id", enemies.size() + 1);
            enemy.set("kind", kind);
            enemy.set("health", Enemies::get(kind).health);
            enemy.set("distance", distance);
            enemies.push(enemy);
        }
        battle.set("enemies", enemies);
    }
    Int carry(const std::string& kind, const Dict& properties = {}, Int quantity = 1) {
        return add_into(bag, kind, properties, quantity);
    }
    Int armed_with(const std::string& kind, const Dict& properties = {}) {
        const Int weapon = carry(kind, properties);
        fight().choose_initial();
        return weapon;
    }
    Combat fight() { return {state, inside(bag), battle}; }
    std::string act(const std::string& action, const Value& argument = Value()) {
        std::string refusal = fight().act(action, argument);
        if (battle["wave_version"] != 0) EXPECT_EQ(error(), "") << action << to_text(battle);
        return refusal;
    }
    void pass(Int ticks) {
        for (Int tick = 0; tick < ticks; ++tick) EXPECT_EQ(act("tick", 1), "");
    }
    std::string error() { return Combat::validation_error(battle, state.items(), bag); }
    const Value& enemy(Int id) { return battle["enemies"][id - 1]; }
    Edit edit_enemy(Int id) { return battle.edit("enemies")[id - 1]; }
    Int health(Int id = 0) { return (id == 0 ? battle["health"] : enemy(id)["health"]).whole(); }
    // The ticks on which attacks of the player began.
    std::vector<Int> attacks(Int ticks, Int distance = 100) {
        std::vector<Int> begun;
        for (Int tick = 1; tick <= ticks; ++tick) {
            const Int before = battle["player_attack_seq"].whole();
            battle.edit("enemies")[0]["health"] = 30;
            battle.edit("enemies")[0]["distance"] = distance;
            pass(1);
            if (battle["player_attack_seq"].whole() > before) begun.push_back(tick);
        }
        return begun;
    }
};

std::string names(const std::vector<Combat::Fighter>& roster) {
    std::string text;
    for (const Combat::Fighter& fighter : roster)
        text += fighter.kind + (fighter.owner > 0 ? format_text("<%d ", fighter.owner) : " ");
    return text;
}

}  // namespace

TEST(Rosters, grow_with_the_threat_and_are_drawn_alike) {
    std::string saved;
    for (const char* node : {"homes", "alley", "warehouse", "freight_road"}) {
        for (Int threat = 1; threat <= 5; ++threat) {
            std::set<std::size_t> sizes;
            for (Int seed = 0; seed < 300; ++seed) {
                const auto roster = Combat::five_roster(node, threat, seed);
                sizes.insert(roster.size());
                EXPECT_EQ(names(roster), names(Combat::five_roster(node, threat, seed)));
                for (const Combat::Fighter& fighter : roster) {
                    if (fighter.owner == 0) continue;
                    const auto& caller = roster[static_cast<std::size_t>(fighter.owner - 1)];
                    EXPECT_GT(Enemies::get(caller.kind).followers, 0) << names(roster);
                    EXPECT_EQ(fighter.kind, "walker");
                }
                // Revision 1 let a summoner of four stand among its followers, and differs from 2 in nothing
                // else.
                const std::string old = names(Combat::five_roster(node, threat, seed, 1));
                const auto second = Combat::five_roster(node, threat, seed, 2);
                saved += old + names(second);
                if (old != names(second))
                    EXPECT_TRUE(second.size() == 4 && second[1].kind == "summoner") << old;
            }
            const bool on_road = std::string(node) == "freight_road";
            const std::size_t kinds_of_sizes[] = {2, 3, 5, 6, 6};
            EXPECT_EQ(sizes.size(), on_road ? 2 : kinds_of_sizes[threat - 1]) << node << threat;
        }
    }
    EXPECT_EQ(text_hash(saved), 2871436114) << "fights of today's saves would be refused";
}

TEST(Rosters, of_earlier_versions) {
    EXPECT_EQ(to_text(Combat::wave_kinds("homes", 2)),
              to_text(List{"walker", "walker", "summoner", "walker", "runner", "walker", "brute", "runner",
                           "walker", "walker"}));
    EXPECT_EQ(to_text(Combat::wave_kinds("warehouse", 0)),
              to_text(List{"walker", "runner", "brute", "summoner", "walker", "walker"}));
    const Dict old = Combat::new_battle("homes", 100, 2), today = Combat::new_battle_five("homes", 100, 5, 8);
    EXPECT_EQ(Combat::max_health(old, "brute"), 114);
    EXPECT_EQ(Combat::max_health(today, "brute"), 114);
    EXPECT_EQ(Combat::ordinary_damage(old, "walker"), 9);
    EXPECT_EQ(Combat::ordinary_damage(today, "walker"), 9);
    EXPECT_EQ(old["enemies"][9]["owner"], 3);
    EXPECT_EQ(old["enemies"][9]["spawn_in"], 600);
}

// Whatever happens, a fight can be saved, and it ends.
TEST_F(AFight, of_every_kind_stays_sound_until_its_end) {
    std::map<std::string, int> outcomes;
    const std::vector<std::string> weapons{"pistol",  "hunting_bow", "sledgehammer", "riot_shield",
                                           "machete", "shotgun",     "rifle",        "knife"};
    for (Int seed = 0; seed < 40; ++seed) {
        Random random(seed);
        GameState fresh = state;
        const Int trip = bag;
        const char* nodes[] = {"homes", "warehouse", "freight_road", "alley"};
        battle = seed % 3 == 0 ? Combat::new_battle(nodes[seed % 4], 100, seed % 2)
                               : Combat::new_battle_five(nodes[seed % 4], 100, 1 + seed % 5, seed);
        for (int count = 0; count < 3; ++count)
            carry(weapons[static_cast<std::size_t>(random.index(8))], {{"durability", random.whole(1, 40)}});
        for (const char* ammo : {"ammo", "arrow", "shell", "rifle_ammo", "grenade", "molotov", "medkit"})
            carry(ammo);
        fight().choose_initial();
        for (int step = 0; step < 6000 && battle["status"] == "fighting"; ++step) {
            act("tick", random.whole(1, 3));
            if (random.real() > 0.05) continue;
            const std::vector<Value> carried = state.contents(inside(trip));
            const Int uid =
                carried.empty()
                    ? 0
                    : carried[static_cast<std::size_t>(random.index(static_cast<Int>(carried.size())))]["uid"]
                          .whole();
            act("weapon", random.real() < 0.5 ? uid : HandEquipment::slots(state)[0]);
            act("throw", Dict{{"uid", uid}, {"distance", random.whole(0, 1800)}});
            act("medicine", uid);
            act("target", random.whole(1, 8));
            if (random.real() < 0.1) act("remote", random.real() < 0.7);
            if (random.real() < 0.2) act("retreat");
        }
        EXPECT_NE(battle["status"], "fighting") << seed;
        ++outcomes[battle["status"]];
        EXPECT_EQ(act("tick", 1), "本场战斗已经结束。");
        state.take_over(fresh);
    }
    EXPECT_GT(outcomes["won"], 0);
    EXPECT_GT(outcomes["lost"], 0);
    EXPECT_GT(outcomes["escaped"], 0);
}

// Saves from earlier versions may have been made in the middle of one.
TEST_F(AFight, of_an_earlier_version_goes_on) {
    const Int pistol = carry("pistol", {{"loaded", 6}}), knife = carry("knife");
    for (const Int version : {1, 2}) {
        battle = Combat::new_battle("alley", 60, 1);
        const BattleWave& wave = *BattleWaves::find("alley");
        const Int arrivals[] = {0, 0, 0, 80, 140, 200};
        List enemies;
        for (const Value& kind : (version == 1 ? wave.first_wave : wave.wave).list()) {
            const Int index = enemies.size();
            Dict enemy{{"id", index + 1},
                       {"kind", kind},
                       {"health", Combat::max_health(battle, kind)},
                       {"distance", Combat::start_distance(index)},
                       {"cooldown", 0}};
            if (version == 2) enemy.set("spawn_in", arrivals[index]);
            enemies.push(enemy);
        }
        enemies.edit()[0]["health"] = 0;
        battle.set("enemies", enemies);
        battle.set("wave_version", version);
        battle.set("weapon", pistol);
        battle.set("reload", 7);
        for (const char* key : {"remote_enabled", "wear_grace"}) battle.erase(std::string(key));
        ASSERT_EQ(error(), "");
        const Int before = Proficiency::xp(state, "combat");
        fight().choose_initial();
        EXPECT_EQ(battle["slots"][0]["uid"], pistol);
        EXPECT_EQ(battle["slots"][0]["reload"], 7);
        EXPECT_EQ(battle["slots"][1]["uid"], knife);
        while (battle["status"] == "fighting") pass(1);
        Int beaten = -1;  // the first was before there was experience
        for (const Value& enemy : battle["enemies"].list()) beaten += enemy["health"] == 0;
        EXPECT_EQ(Proficiency::xp(state, "combat") - before, 14 * beaten);
    }

    // The followers of a summoner who had come to stand among them come by themselves.
    Int seed = 0;
    const auto old_roster = [&] { return Combat::five_roster("homes", 3, seed, 1); };
    while (names(old_roster()) == names(Combat::five_roster("homes", 3, seed, 2))) ++seed;
    battle = Combat::new_battle_five("homes", 100, 3, seed);
    battle.erase("roster_revision");
    for (Int id = 1; id <= 4; ++id) {
        const Combat::Fighter fighter = old_roster()[static_cast<std::size_t>(id - 1)];
        edit_enemy(id)["kind"] = fighter.kind;
        edit_enemy(id)["owner"] = fighter.owner;
        edit_enemy(id)["spawn_in"] = fighter.owner > 0 ? 600 : 0;
        edit_enemy(id)["health"] = 1;
    }
    ASSERT_EQ(error(), "");
    pass(1);
    EXPECT_EQ(enemy(3)["spawn_in"], 0);
    EXPECT_EQ(enemy(4)["owner"], 0);
}

TEST_F(AFight, weapons_keep_their_time) {
    struct Case {
        const char* weapon;
        Int every;
        Dict condition;
    };
    const Case cases[] = {
        {"pistol", 10, {{"loaded", 6}}},
        {"sledgehammer", 28, {}},
        {"military_rifle", 6, {{"loaded", 20}}},
        {"heavy_machete", 24, {{"durability", 20}}},
        {"hunting_bow", 21, {}},
    };
    for (const Case& one : cases) {
        const GameState before = state;
        fight_against({"brute"}, 100);
        carry("arrow", {}, 5);
        armed_with(one.weapon, one.condition);
        battle.set("jam_guard", 100);
        const std::vector<Int> begun = attacks(2 * one.every);
        ASSERT_GE(begun.size(), 2u) << one.weapon;
        EXPECT_EQ(begun[1] - begun[0], one.every) << one.weapon;
        state.take_over(before);
    }
    fight_against({"brute"}, 80);
    fight().choose_initial();
    EXPECT_EQ(attacks(31, 80), (std::vector<Int>{1, 16, 31}));  // with bare hands
}

TEST_F(AFight, against_two_walkers_takes_a_pistol_four_seconds) {
    battle = Combat::new_battle_five("homes", 100, 1, 2);
    const Int pistol = armed_with("pistol", {{"loaded", 6}});
    while (battle["status"] == "fighting") pass(1);
    EXPECT_EQ(battle["status"], "won");
    EXPECT_EQ(battle["ticks"], 43);
    EXPECT_EQ(health(), 100);
    EXPECT_EQ(state_of(pistol)["loaded"], 2);
    EXPECT_EQ(Proficiency::xp(state, "combat"), 20);

    std::map<std::string, int> kinds;
    for (const Combat::Fighter& fighter : Combat::five_roster("homes", 5, 8, 2)) ++kinds[fighter.kind];
    EXPECT_EQ(kinds["walker"], 7);
    EXPECT_EQ(kinds.size(), 6u);
}

TEST_F(AFight, is_won_when_the_field_stays_empty) {
    fight_against({"walker", "walker"}, 300);
    edit_enemy(2)["spawn_in"] = 140;
    edit_enemy(1)["health"] = 5;
    const Int pistol = armed_with("pistol", {{"loaded", 6}});
    pass(5);
    EXPECT_EQ(health(1), 0);
    EXPECT_EQ(enemy(2)["spawn_in"], 0);  // nobody else was there
    EXPECT_EQ(Proficiency::xp(state, "combat"), 10);
    edit_enemy(2)["health"] = 1;
    while (health(2) > 0) pass(1);
    EXPECT_EQ(battle["victory_wait"], 8);
    EXPECT_EQ(Proficiency::xp(state, "combat"), 20);
    pass(7);
    EXPECT_EQ(battle["status"], "fighting");
    pass(1);
    EXPECT_EQ(battle["status"], "won");
    EXPECT_EQ(state_of(pistol)["loaded"], 4);
}

TEST_F(AFight, shields_and_armour_soften_a_blow) {
    add_grid("worn", Cell(2, 2));
    add("leather_vest", {}, 1, "worn");
    const Int strong = carry("riot_shield", {{"weapon_traits", List{Dict{{"id", "reflect"}, {"rank", 2}}}}});
    const Int weak = carry("shield");
    fight_against({"charger"}, 80);
    Combat now = fight();
    now.choose_initial();
    now.receive_hit(5, 1);
    EXPECT_EQ(health(), 99);
    EXPECT_EQ(health(1), 46);
    now.receive_hit(5);
    EXPECT_EQ(health(1), 46);
    EXPECT_EQ(state_of(strong).get("durability", 100), 99);  // one point for every second blow
    EXPECT_EQ(state_of(weak).get("durability", 100), 100);
    EXPECT_EQ(battle["injury_hits"], 2);
}

TEST_F(AFight, equipping_takes_time_and_keeps_the_bag_informed) {
    fight().choose_initial();
    const Int knife = carry("knife"),
              light = carry("knife", {{"weapon_traits", List{Dict{{"id", "light"}, {"rank", 3}}}}});
    const Int third = carry("knife"), broken = carry("knife", {{"durability", 0}});
    EXPECT_EQ(act("weapon", broken), "请选择背包里可用的武器或盾牌。");
    EXPECT_EQ(act("weapon", knife), "");
    EXPECT_EQ(battle["slots"][0]["equip"], 10);
    EXPECT_EQ(act("weapon", light), "");
    EXPECT_EQ(battle["slots"][1]["equip"], 6);
    EXPECT_EQ(act("weapon", third), "主、副装备位已满，先点击已装备的物品卸下。");
    EXPECT_EQ(state.inventories[inside(bag)]["combat_loadout"], (List{knife, light}));
    EXPECT_EQ(HandEquipment::slots(state), (std::array<Int, 2>{knife, light}));
    EXPECT_EQ(act("weapon", knife), "");
    EXPECT_EQ(state.item(knife)["inventory"], inside(bag));

    // Two empty hands are a choice as well: the next fight begins without weapons.
    EXPECT_EQ(act("weapon", light), "");
    fight_against({"walker"});
    fight().choose_initial();
    EXPECT_EQ(battle["weapon"], 0);
    state.inventories.edit(inside(bag)).erase("combat_loadout");
    fight_against({"walker"});
    fight().choose_initial();
    EXPECT_EQ(battle["slots"][0]["uid"], knife);
}

// Whoever changes his armour or treats himself lowers his weapon, and a blow under way has cost nothing.
TEST_F(AFight, other_things_interrupt_an_attack) {
    const Int vest = carry("leather_vest"), kit = carry("medkit"), far_away = add("medkit");
    fight_against({"brute"}, 300);
    const Int pistol = armed_with("pistol", {{"loaded", 6}});
    battle.set("health", 40);
    const auto interrupts = [&](const std::string& action, const Value& argument) {
        battle.set("action_lock", 0);
        while (!battle.has("player_attack")) pass(1);
        EXPECT_EQ(act(action, argument), "");
        return !battle.has("player_attack") && battle["action_lock"] == 10;
    };
    EXPECT_TRUE(interrupts("armor", vest));
    EXPECT_EQ(state.item(vest)["inventory"], "worn");
    EXPECT_TRUE(interrupts("armor", 0));
    EXPECT_EQ(state.item(vest)["inventory"], inside(bag));
    EXPECT_TRUE(interrupts("medicine", kit));
    EXPECT_EQ(health(), 70);
    EXPECT_EQ(state_of(pistol)["loaded"], 6);
    EXPECT_EQ(state.side_values["combat_audio_events"][0]["action"], "medicine");

    const std::tuple<std::string, Value, std::string> refusals[] = {
        {"armor", 0, "只能更换随身护甲。"},
        {"armor", "vest", "请选择护甲。"},
        {"medicine", far_away, "只能使用随身背包里的药物。"},
        {"combat_speed", 4, "请选择1倍、2倍或3倍战斗速度。"},
        {"target", 2, "请选择已经出现且仍存活的目标。"},
        {"tick", 101, "战斗步长无效。"},
        {"dance", 1, "未知战斗操作。"},
    };
    for (const auto& [action, argument, refusal] : refusals) EXPECT_EQ(act(action, argument), refusal);
}

TEST_F(AFight, guns_are_loaded_from_the_bag) {
    const Int rounds = carry("ammo", {{"loot_day", 1}}, 4), pistol = armed_with("pistol");
    fight_against({"brute"}, 500);
    fight().choose_initial();
    pass(1);  // begins to load by itself
    EXPECT_EQ(battle["reload"], 20);
    EXPECT_EQ(act("reload"), "正在换弹。") << "the empty hand has nothing to say";
    pass(20);
    EXPECT_EQ(state_of(pistol)["loaded"], 4);
    EXPECT_EQ(state_of(pistol)["loaded_loot"], 4);
    EXPECT_FALSE(state.has_item(rounds));
    EXPECT_EQ(battle["player_attack"]["uid"], pistol);
    EXPECT_EQ(act("remote", false), "");
    EXPECT_FALSE(battle.has("player_attack"));
    pass(20);
    EXPECT_EQ(state_of(pistol)["loaded"], 4);
    EXPECT_EQ(act("reload"), "弹药不足无法发射，需补充对应弹药。");
}

TEST_F(AFight, grenades_and_fires_hurt_who_is_there) {
    fight_against({"brute", "brute", "brute", "brute"});
    const Int distances[] = {250, 950, 951, 600};
    for (Int id = 1; id <= 4; ++id) {
        edit_enemy(id)["distance"] = distances[id - 1];
        edit_enemy(id)["trait_stagger"] = 5;
    }
    edit_enemy(4)["spawn_in"] = 600;
    edit_enemy(4)["owner"] = 9;  // released at the first tick: nobody of that name can call it
    const Int grenade = carry("grenade"), fire = carry("molotov");
    EXPECT_EQ(act("throw", Dict{{"uid", grenade}, {"distance", 1801}}), "落点超出投掷范围。");
    battle.set("paused", true);
    EXPECT_EQ(act("throw", Dict{{"uid", grenade}, {"distance", 600}}), "请先继续战斗再投掷。");
    EXPECT_EQ(act("tick", 5), "");
    EXPECT_EQ(battle["ticks"], 0);
    battle.set("paused", false);
    EXPECT_EQ(act("throw", Dict{{"uid", grenade}, {"distance", 600}}), "");
    EXPECT_FALSE(state.has_item(grenade));
    EXPECT_EQ(act("throw", Dict{{"uid", fire}, {"distance", 600}}), "投掷道具正在冷却。");
    for (int tick = 0; tick < 12; ++tick) {
        EXPECT_EQ(health(1) + health(2) + health(3) + health(4), 360);
        for (Int id = 1; id <= 4; ++id) edit_enemy(id)["trait_stagger"] = 5;
        pass(1);
    }
    EXPECT_EQ(health(1), 40);
    EXPECT_EQ(health(2), 40);
    EXPECT_EQ(health(3), 90);
    EXPECT_EQ(health(4), 40);

    battle.set("throw_cooldown", 0);
    EXPECT_EQ(act("throw", Dict{{"uid", fire}, {"distance", 600}}), "");
    for (int tick = 0; tick < 90; ++tick) {
        for (Int id = 1; id <= 4; ++id) edit_enemy(id)["trait_stagger"] = 5;
        pass(1);
    }
    EXPECT_EQ(health(4), 40 - 32);
    EXPECT_EQ(health(1), 40);  // 350 away
}

TEST_F(AFight, only_a_strong_blow_stops_a_charge) {
    const Int knife = armed_with("knife");
    fight_against({"charger"}, 80);
    edit_enemy(1)["windup"] = 5;
    Combat now = fight();
    for (const Int damage : {9, 10}) {
        CombatWeaponTraits::hit(now, knife, {.damage = damage}, now.enemy(1), {});
        EXPECT_EQ(enemy(1)["windup"], damage == 9 ? 5 : 0);
        EXPECT_EQ(enemy(1)["uses"].whole(), damage == 9 ? 0 : 1);
    }
}

TEST_F(AFight, special_enemies_do_it_one_at_a_time) {
    fight_against({"charger", "charger"}, 600);
    fight().choose_initial();
    pass(12);
    EXPECT_EQ(enemy(1)["windup"], 1);
    EXPECT_EQ(enemy(2)["windup"], 0);
    pass(1);
    EXPECT_EQ(enemy(1)["distance"], 0);
    EXPECT_EQ(health(), 90);
    EXPECT_EQ(battle["stun"], 15);
    pass(14);
    EXPECT_EQ(enemy(2)["windup"], 0);
    EXPECT_EQ(act("retreat"), "");

    fight_against({"bomber", "brute", "brute", "brute"}, 80);
    edit_enemy(2)["distance"] = 319;
    edit_enemy(3)["distance"] = 328;
    for (const Int id : {2, 3}) edit_enemy(id)["trait_stagger"] = 5;
    edit_enemy(4)["spawn_in"] = 100;
    for (int tick = 0; tick < 16; ++tick) {
        for (const Int id : {2, 3}) edit_enemy(id)["trait_stagger"] = 5;
        pass(1);
    }
    EXPECT_EQ(health(1), 0);
    EXPECT_EQ(health(2), 60);
    EXPECT_EQ(health(3), 90);
    EXPECT_EQ(health(4), 90);

    // Who is called by nobody any more stays away, and isn't worth anything.
    fight_against({"summoner", "walker", "walker"}, 1100);
    for (const Int id : {2, 3}) {
        edit_enemy(id)["spawn_in"] = 600;
        edit_enemy(id)["owner"] = 1;
    }
    edit_enemy(1)["health"] = 0;
    const Int before = Proficiency::xp(state, "combat");
    pass(1);
    EXPECT_EQ(health(2) + health(3), 0);
    EXPECT_EQ(Proficiency::xp(state, "combat"), before + 10);
}

TEST_F(AFight, traits_work_on_whoever_is_hit) {
    const auto shot = [&](const std::string& weapon, const Dict& condition, const std::string& target) {
        const GameState before = state;
        fight_against({target}, 500);
        edit_enemy(1)["health"] = 90;
        carry("bolt");
        armed_with(weapon, condition);
        while (!battle.has("player_attack")) pass(1);
        while (battle.has("player_attack")) pass(1);
        state.take_over(before);
        return 90 - health(1);
    };
    const auto trait = [](const char* id) { return List{Dict{{"id", id}, {"rank", 3}}}; };
    EXPECT_EQ(shot("simple_crossbow", {{"loaded", 1}}, "brute"), 18);
    EXPECT_EQ(shot("simple_crossbow", {{"loaded", 1}, {"weapon_traits", trait("pierce_armor")}}, "brute"),
              27);
    EXPECT_EQ(shot("pistol", {{"loaded", 6}, {"weapon_traits", trait("first")}}, "walker"), 27);
    EXPECT_EQ(shot("pistol", {{"loaded", 5}, {"weapon_traits", trait("first")}}, "walker"), 18);
    state.inventories.edit("shop")["opening"] = Dict{{"id", "guard"}};
    EXPECT_EQ(shot("pistol", {{"loaded", 6}}, "walker"), 22);

    // Three times six over three seconds, and the kill counts for the knife.
    fight_against({"brute"}, 80);
    const Int knife = armed_with(
        "knife",
        {{"weapon_traits", List{Dict{{"id", "bleed"}, {"rank", 3}}, Dict{{"id", "recover"}, {"rank", 3}}}}});
    while (!enemy(1).has("trait_bleed_ticks")) pass(1);
    EXPECT_EQ(enemy(1)["trait_bleed_uid"], knife);
    act("weapon", knife);
    battle.set("health", 50);
    edit_enemy(1)["health"] = 18;
    edit_enemy(1)["cooldown"] = 25;
    battle.set("action_lock", 40);
    for (int tick = 0; tick < 29; ++tick) {
        edit_enemy(1)["trait_stagger"] = 5;
        battle.set("action_lock", 40);
        pass(1);
    }
    EXPECT_EQ(health(1), 6);
    pass(1);
    EXPECT_EQ(health(1), 0);
    EXPECT_EQ(health(), 53);
}

TEST_F(AFight, a_retreat_may_fail) {
    std::set<std::string> outcomes;
    for (state.day = 1; state.day < 20; ++state.day) {
        fight_against({"walker"}, 1800);
        fight().choose_initial();
        EXPECT_EQ(act("retreat"), "");
        EXPECT_EQ(act("retreat"), "正在准备撤退。");
        pass(29);
        EXPECT_EQ(battle["status"], "fighting");
        pass(1);
        outcomes.insert(battle["status"]);
        if (battle["status"] == "escaped") continue;
        EXPECT_EQ(act("retreat"), "撤退冷却中，还需 10.0 秒。");
        edit_enemy(1)["health"] = 30;
        for (int tick = 0; tick < 100; ++tick) {
            edit_enemy(1)["distance"] = 1800;
            pass(1);
        }
        EXPECT_EQ(act("retreat"), "");
    }
    EXPECT_EQ(outcomes.size(), 2u);
    state.inventories.edit("shop")["opening"] = Dict{{"id", "scavenger"}};
    fight_against({"walker"});
    EXPECT_EQ(act("retreat"), "");
    EXPECT_EQ(battle["status"], "escaped");
}

TEST_F(AFight, a_damaged_record_is_refused) {
    battle = Combat::new_battle_five("homes", 100, 3, 5);
    const Int knife = armed_with("knife");
    ASSERT_EQ(error(), "");
    struct Case {
        KeyView key;
        Value value;
        const char* message;
    };
    const Case cases[] = {
        {"node", "moon", "存档战斗结构无效。"},
        {"projectiles", List{Dict{{"kind", "knife"}}}, "投掷效果类型无效。"},
        {"preparation", true, "存档战前准备状态无效。"},
        {"wear_grace", List{knife}, "存档战斗耐久记录无效。"},
        {"injured", 1, "受伤或消毒状态无效。"},
        {"jam", 101, "战斗冷却记录无效。"},
        {"slots", List{Dict{{"uid", knife}, {"equip", 3}, {"reload", 2}}, Dict()}, "装备计时超出范围。"},
        {"slots", List{Dict{{"uid", knife}, {"equip", 0}, {"reload", 2}}, Dict()}, "近战不能换弹。"},
        {"player_attack", Dict{{"uid", 0}, {"target", 1}, {"remaining", 3}, {"total", 5}, {"kind", ""}},
         "徒手动作无效。"},
        {"threat_level", 6, "五级战斗配置无效。"},
        {"total_budget", 1, "五级战斗人数预算无效。"},
        {"weapon", bag, "存档战斗武器不在背包。"},
        {"health", 0, "存档战斗结果不一致。"},
        {"status", "won", "存档战斗结果不一致。"},
    };
    for (const Case& one : cases) {
        const Dict sound = battle;
        battle.set(one.key, one.value);
        EXPECT_EQ(error(), one.message) << one.message;
        battle = sound;
    }
    edit_enemy(1)["kind"] = "nobody";
    EXPECT_EQ(error(), "存档敌人身份无效。");
}

TEST_F(AFight, whoever_would_lose_most_is_known_before) {
    const struct {
        const char* weapon;
        Int health, threat;
        bool wins;
    } cases[] = {{"small_knife", 100, 1, true}, {"small_knife", 30, 1, false}, {"small_knife", 100, 3, false},
                 {"machete", 100, 3, true},     {"machete", 100, 5, false},    {"pistol", 100, 1, true}};
    for (const auto& [weapon, health, threat, wins] : cases) {
        const Int held = carry(weapon), rounds = carry("ammo", {}, 20);
        const Dict before = state.items();
        EXPECT_EQ(CombatEquipment::would_win(state, inside(bag), health, threat), wins)
            << weapon << ", health " << health << ", threat " << threat;
        EXPECT_EQ(state.items(), before);
        state.remove_item_tree(held);
        state.remove_item_tree(rounds);
    }

    const Int pistol = carry("pistol"), rounds = carry("ammo", {}, 12);
    const auto scarce = [&](Int threat) {
        return CombatEquipment::scarce_rounds(state, inside(bag), 100, threat);
    };
    EXPECT_FALSE(CombatEquipment::would_win(state, inside(bag), 100, 3));
    EXPECT_EQ(scarce(3), "手枪弹");
    EXPECT_EQ(scarce(5), "") << "there he needs another weapon";
    state.remove_item_tree(pistol);
    carry("small_knife");
    EXPECT_EQ(scarce(3), "");
    EXPECT_TRUE(state.has_item(rounds));
}

// The record stays while the player is at the place, and he does with his weapons what he likes.
TEST_F(AFight, weapons_of_a_won_fight_may_be_laid_down) {
    battle = Combat::new_battle_five("homes", 100, 1, 2);
    const Int knife = armed_with("knife"), pistol = carry("pistol", {{"loaded", 1}});
    act("weapon", pistol);
    for (Int id = 1; id <= battle["enemies"].size(); ++id) edit_enemy(id)["health"] = 0;
    pass(9);
    ASSERT_EQ(battle["status"], "won");
    state.put_at(knife, "shop", Cell(10, 10), false);
    state.remove_item_tree(pistol);
    EXPECT_EQ(error(), "");
}

TEST_F(AFight, is_heard) {
    for (int event = 0; event < 65; ++event) CombatAudioEvents::emit(state, "attack", "knife");
    const Value events = state.side_values["combat_audio_events"];
    EXPECT_EQ(events.size(), 64);
    EXPECT_EQ(events[0]["seq"], 2);
    EXPECT_EQ(events[63]["seq"], 65);
}
