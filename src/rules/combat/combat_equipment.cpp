#include "rules/combat/combat_equipment.h"

#include <algorithm>
#include <array>

#include "base/text.h"
#include "rules/combat/battlefield.h"
#include "rules/combat/combat.h"
#include "rules/combat/combat_audio_events.h"
#include "rules/combat/hand_equipment.h"
#include "rules/combat/player_attack.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/proficiency.h"
#include "rules/items/weapon_traits.h"
#include "rules/trade/dialogue_copy.h"

using Battlefield::lower;

namespace CombatEquipment {

namespace {

constexpr Int EQUIP_TICKS = 10, BOW_RELEASE = 2;

Int ticks(double seconds) { return ceiled_loosely(seconds * 10); }

Edit slot_of(const Combat& fight, Int slot) { return fight.data["slots"][slot]; }
Int held(const Combat& fight, Int slot) { return slot_of(fight, slot)["uid"].whole(); }
Int slot_holding(const Combat& fight, Int uid) {
    for (Int slot = 0; slot < 2; ++slot)
        if (uid > 0 && held(fight, slot) == uid) return slot;
    return -1;
}

void fill(const Edit& slot, Int uid, Int equip = 0, Int reload = 0) {
    slot["uid"] = uid;
    slot["equip"] = equip;
    slot["reload"] = reload;
}

bool is_controlled(const Combat& fight) {
    return fight.data["jam"].whole() > 0 || fight.data["stun"].whole() > 0;
}
bool may_shoot(const Combat& fight) {
    return fight.data.get("remote_enabled", true) && fight.data["jam"].whole() == 0;
}

// Who has never chosen gets his last weapons, else something to shoot and something to strike with.
std::array<Int, 2> choose_from_bag(const Combat& fight) {
    std::array<Int, 2> chosen{};
    const auto take = [&](Int uid) {
        if (chosen[0] == uid || chosen[1] != 0 || !eligible(fight, uid)) return;
        chosen[chosen[0] == 0 ? 0 : 1] = uid;
    };
    take(fight.data.get("ranged_choice", fight.data["weapon"].whole()));
    take(fight.data["melee_choice"].whole());
    std::vector<Int> usable;
    for (const Value& item : fight.state.contents(fight.bag))
        if (eligible(fight, item["uid"].whole())) usable.push_back(item["uid"].whole());
    for (const bool ranged : {true, false}) {
        const auto first = std::ranges::find_if(
            usable, [&](Int uid) { return fight.weapon_profile(uid).is_ranged() == ranged; });
        if (first != usable.end()) take(*first);
    }
    for (const Int uid : usable) take(uid);
    return chosen;
}

// A loadout of two empty hands is a choice, too.
std::array<Int, 2> initial_choice(const Combat& fight) {
    const std::array<Int, 2> hands = HandEquipment::slots(fight.state);
    if (hands[0] != 0 || hands[1] != 0) return hands;
    const Value& loadout = fight.state.inventories[fight.bag]["combat_loadout"];
    if (loadout.size() == 2) return {loadout[0].whole(), loadout[1].whole()};
    return choose_from_bag(fight);
}

}  // namespace

void ensure(Combat& fight) {
    const Edit& battle = fight.data;
    if (battle.has("slots")) return;
    std::array<Int, 2> chosen = initial_choice(fight);
    for (Int& uid : chosen)
        if (!eligible(fight, uid)) uid = 0;
    if (chosen[0] == chosen[1]) chosen[1] = 0;

    battle["slots"] = List{Dict(), Dict()};
    battle["weapon_cooldowns"] = Dict();
    for (Int slot = 0; slot < 2; ++slot) {
        const Int uid = chosen[static_cast<std::size_t>(slot)];
        const bool was_leading = uid != 0 && battle["weapon"] == uid;
        fill(slot_of(fight, slot), uid, 0, was_leading ? battle["reload"].whole() : 0);
        if (uid == 0) continue;
        // Without room for what the hand held he fights with it all the same.
        if (fight.state.item(uid)["inventory"] == fight.bag)
            HandEquipment::equip(fight.state, uid, slot, fight.bag);
        const bool ranged = fight.weapon_profile(uid).is_ranged();
        const Edit before = ranged ? battle["cooldown"] : battle["melee_cooldown"];
        battle["weapon_cooldowns"][uid] = before.whole();
    }
    sync(fight);
}

bool eligible(const Combat& fight, Int uid) {
    return uid > 0 && fight.carries(fight.state.item(uid)) && fight.weapon_profile(uid).usable;
}

bool holds_fire(const Combat& fight) {
    if (fight.data.get("remote_enabled", true)) return false;
    bool could_shoot = false;
    for (Int slot = 0; slot < 2; ++slot) {
        const Int uid = held(fight, slot);
        if (!eligible(fight, uid)) continue;
        const WeaponProfile weapon = fight.weapon_profile(uid);
        if (weapon.is_melee()) return false;
        could_shoot |= weapon.is_ranged();
    }
    return could_shoot;
}

void sync(Combat& fight) {
    const Edit& battle = fight.data;
    bool ranged_leads = false;
    for (const KeyView key :
         {KeyView("weapon"), KeyView("reload"), KeyView("cooldown"), KeyView("melee_cooldown")})
        battle[key] = 0;
    for (Int slot = 0; slot < 2; ++slot) {
        const Int uid = held(fight, slot);
        if (uid == 0) continue;
        if (!fight.carries(fight.state.item(uid))) {
            fill(slot_of(fight, slot), 0);
            continue;
        }
        const WeaponProfile weapon = fight.weapon_profile(uid);
        const Int cooldown = battle["weapon_cooldowns"][uid].whole();
        if (weapon.is_melee()) {
            battle["melee_choice"] = uid;
            battle["melee_cooldown"] = cooldown;
            if (battle["weapon"].whole() == 0) battle["weapon"] = uid;
        } else if (weapon.is_ranged()) {
            battle["ranged_choice"] = uid;
            if (std::exchange(ranged_leads, true)) continue;
            battle["weapon"] = uid;
            battle["reload"] = slot_of(fight, slot)["reload"];
            battle["cooldown"] = cooldown;
        }
    }
    const List loadout{held(fight, 0), held(fight, 1)};
    const Value& grid = fight.state.inventories[fight.bag];
    if (grid.is_dict() && grid["combat_loadout"] != loadout)
        fight.state.inventories.edit(fight.bag)["combat_loadout"] = loadout;
}

// Arming.

static std::string put_away(Combat& fight, Int slot, bool preparing) {
    // It may be in the bag still, if the hand couldn't be emptied for it.
    if (fight.state.item(held(fight, slot))["inventory"] == "hands") {
        std::string refusal = HandEquipment::equip(fight.state, 0, slot, fight.bag);
        if (!refusal.empty()) return refusal;
    }
    cancel_attack(fight);
    fill(slot_of(fight, slot), 0);
    if (!preparing) fight.data["action_lock"] = EQUIP_TICKS;
    sync(fight);
    return "";
}

static std::string take_up(Combat& fight, Int uid, Int slot, bool preparing) {
    std::string refusal = HandEquipment::equip(fight.state, uid, slot, fight.bag);
    if (!refusal.empty()) return refusal;
    cancel_attack(fight);
    const double lighter = WeaponTraits::value(fight.state.item(uid), "light") / 100;
    const Int time = preparing ? 0 : ceiled_loosely(static_cast<double>(EQUIP_TICKS) * (1 - lighter));
    fill(slot_of(fight, slot), uid, time);
    if (!preparing) fight.data["action_lock"] = time;
    sync(fight);
    return "";
}

std::string toggle(Combat& fight, Int uid, bool preparing) {
    ensure(fight);
    if (preparing) fight.data["action_lock"] = 0;
    if (const Int slot = slot_holding(fight, uid); slot >= 0) return put_away(fight, slot, preparing);
    if (!eligible(fight, uid)) return "请选择背包里可用的武器或盾牌。";
    for (Int slot = 0; slot < 2; ++slot)
        if (held(fight, slot) == 0) return take_up(fight, uid, slot, preparing);
    return "主、副装备位已满，先点击已装备的物品卸下。";
}

// Loading.

// From the bag, as many as fit. False: none.
static bool finish_reload(Combat& fight, Int uid) {
    const WeaponProfile weapon = fight.weapon_profile(uid);
    const Edit magazine = fight.state.edit_item(uid)["state"];
    const Int before = magazine["loaded"].whole();
    for (const Value& rounds : fight.state.contents(fight.bag)) {
        const Int need = weapon.magazine - magazine["loaded"].whole();
        if (need <= 0) break;
        if (rounds["kind"] != weapon.ammo) continue;
        const Int taken = std::min(need, rounds["quantity"].whole());
        magazine["loaded"] += taken;
        if (rounds["state"].has("loot_day")) magazine["loaded_loot"] += taken;
        fight.state.use_up(rounds["uid"].whole(), taken);
    }
    if (magazine["loaded"].whole() <= before) return false;
    magazine["first_spent"] = false;
    return true;
}

std::string reload_one(Combat& fight, Int slot) {
    const Int uid = held(fight, slot);
    const Edit hand = slot_of(fight, slot);
    if (uid == 0 || hand["equip"].whole() > 0) return "请先完成装备。";
    const WeaponProfile weapon = fight.weapon_profile(uid);
    if (!weapon.has_magazine() || !weapon.usable) return "这件装备不需要换弹。";
    if (is_controlled(fight)) return "受控制中，暂时无法换弹。";
    if (hand["reload"].whole() > 0) return "正在换弹。";
    const Value item = fight.state.item(uid);
    if (item["state"]["loaded"].whole() >= weapon.magazine) return "弹匣已满。";
    if (fight.ammo_count(weapon.ammo) == 0) return DialogueCopy::line("S313");
    if (fight.data["player_attack"]["uid"] == uid) cancel_attack(fight);
    hand["reload"] = ticks(weapon.reload);
    CombatAudioEvents::emit(fight.state, "reload", item["kind"]);
    return "";
}

std::string reload_all(Combat& fight) {
    ensure(fight);
    const std::string main = reload_one(fight, 0), off = reload_one(fight, 1);
    sync(fight);
    if (main.empty() || off.empty()) return "";
    // An empty gun matters more than the other hand's answer, and that of an empty hand not at all.
    return main == DialogueCopy::line("S313") || held(fight, 1) == 0 ? main : off;
}

std::string preload_all(Combat& fight) {
    bool any = false;
    for (const std::string& place : {fight.bag, std::string("hands")}) {
        for (const Value& item : fight.state.contents(place)) {
            const Int uid = item["uid"].whole();
            const WeaponProfile weapon = fight.weapon_profile(uid);
            if (weapon.has_magazine() && weapon.usable) any |= finish_reload(fight, uid);
        }
    }
    return any ? "" : "弹匣已满或缺少对应弹药。";
}

// Attacking.

Int attack_duration(const WeaponProfile& weapon) {
    return weapon.attack_ticks + (weapon.draw ? ticks(weapon.reload) : 0);
}

void cancel_attack(Combat& fight) {
    if (!fight.data.has("player_attack")) return;
    const Int uid = fight.data["player_attack"]["uid"].whole(), slot = slot_holding(fight, uid);
    if (slot >= 0 && fight.weapon_profile(uid).draw) slot_of(fight, slot)["reload"] = 0;
    fight.data.erase("player_attack");
}

static void run_timers(Combat& fight) {
    lower(fight.data, "action_lock");
    lower(fight.data, "unarmed_cd");
    const Value cooldowns = fight.data["weapon_cooldowns"];
    for (const auto& [uid, left] : cooldowns.dict()) lower(fight.data["weapon_cooldowns"], uid);
    for (Int slot = 0; slot < 2; ++slot) {
        const Edit hand = slot_of(fight, slot);
        lower(hand, "equip");
        const Int uid = held(fight, slot);
        if (hand["reload"].whole() == 0 || fight.data["stun"].whole() > 0 || !eligible(fight, uid) ||
            fight.weapon_profile(uid).draw)
            continue;
        lower(hand, "reload");
        if (hand["reload"].whole() == 0) finish_reload(fight, uid);
    }
}

static bool can_go_on(const Combat& fight, Int uid) {
    if (uid == 0) return true;
    if (slot_holding(fight, uid) < 0 || !eligible(fight, uid)) return false;
    return may_shoot(fight) || !fight.weapon_profile(uid).is_ranged();
}

static void carry_on(Combat& fight) {
    const Edit attack = fight.data["player_attack"];
    const Int uid = attack["uid"].whole();
    if (!can_go_on(fight, uid)) return cancel_attack(fight);
    lower(attack, "remaining");
    const Int left = attack["remaining"].whole();
    if (uid != 0 && fight.weapon_profile(uid).draw)
        slot_of(fight, slot_holding(fight, uid))["reload"] = std::max<Int>(0, left - BOW_RELEASE);
    if (left > 0) return;
    const Value landing = attack;
    fight.data.erase("player_attack");
    PlayerAttack::land(fight, landing);
}

// Whom this hand could attack at once; 0: it can't. An empty magazine is changed by itself.
static Int ready_target(Combat& fight, Int slot) {
    const Int uid = held(fight, slot);
    const Edit hand = slot_of(fight, slot);
    if (!eligible(fight, uid) || hand["equip"].whole() > 0) return 0;
    const WeaponProfile weapon = fight.weapon_profile(uid);
    if (weapon.is_shield() || (weapon.is_ranged() && !may_shoot(fight))) return 0;
    if (!weapon.draw && hand["reload"].whole() > 0) return 0;
    if (fight.data["weapon_cooldowns"][uid].whole() > 0) return 0;
    if (weapon.draw && fight.ammo_count(weapon.ammo) == 0) {
        hand["reload"] = 0;
        return 0;
    }
    if (weapon.has_magazine() && fight.state.item(uid)["state"]["loaded"].whole() <= 0) {
        reload_one(fight, slot);
        return 0;
    }
    return fight.target(weapon.range_cm);
}

static void begin_attack(Combat& fight) {
    const Int first = fight.data["attack_next_slot"].whole();
    for (const Int slot : {first, 1 - first})
        if (const Int target = ready_target(fight, slot); target != 0)
            return PlayerAttack::begin(fight, slot, target);
    if (held(fight, 0) == 0 && held(fight, 1) == 0 && fight.data["unarmed_cd"].whole() == 0)
        PlayerAttack::begin_unarmed(fight);
}

void tick(Combat& fight) {
    ensure(fight);
    const bool is_busy = fight.data["action_lock"].whole() > 1;
    run_timers(fight);
    if (is_busy || fight.data["stun"].whole() > 0)
        cancel_attack(fight);
    else if (fight.data.has("player_attack"))
        carry_on(fight);
    else
        begin_attack(fight);
    sync(fight);
}

// Wear and shields.

void wear(GameState& state, Int uid) {
    const Edit item = state.edit_item(uid);
    if (WeaponTraits::chance(item, "durable")) return;
    const WeaponProfile* weapon = Weapons::base_profile(item["kind"]);
    const Edit condition = item["state"];
    condition["wear_hits"] += 1;
    if (!weapon || condition["wear_hits"].whole() < weapon->wear_every) return;
    condition["wear_hits"] = 0;
    const double points = weapon->is_shield() ? 1 : Proficiency::effect(state, "wear");
    const Int loss = Proficiency::cost(condition, "talent_wear", points, true);
    condition["durability"] = std::max<Int>(0, condition.get("durability", 100) - loss);
}

Int best_shield(const Combat& fight) {
    Int best = 0;
    double most = 0;
    for (Int slot = 0; slot < 2; ++slot) {
        const Int uid = held(fight, slot);
        if (!eligible(fight, uid) || slot_of(fight, slot)["equip"].whole() > 0) continue;
        const WeaponProfile shield = fight.weapon_profile(uid);
        if (shield.durability <= 0 || shield.block <= most) continue;
        best = uid;
        most = shield.block;
    }
    return best;
}

Int absorb(Combat& fight, Int damage) {
    ensure(fight);
    fight.data["trait_reflect"] = 0;
    const Int shield = best_shield(fight);
    if (shield == 0) return damage;
    const double block = fight.weapon_profile(shield).block;
    fight.data["trait_reflect"] = to_whole(WeaponTraits::value(fight.state.item(shield), "reflect"));
    wear(fight.state, shield);
    return std::max<Int>(1, ceiled_loosely(static_cast<double>(damage) * (1 - block)));
}

// Between fights.

Dict at_peace(const GameState& state, Int health) {
    Dict record = Combat::new_battle("homes", health);
    List hands;
    for (const Int uid : HandEquipment::slots(state))
        hands.push(Dict{{"uid", uid}, {"equip", 0}, {"reload", 0}});
    record.set("slots", hands);
    record.set("weapon_cooldowns", Dict());
    return record;
}

std::string toggle(GameState& state, const std::string& bag, Int weapon) {
    Dict record = at_peace(state);
    Combat nobody(state, bag, record);
    return toggle(nobody, weapon, true);
}

std::string preload_all(GameState& state, const std::string& bag) {
    Dict record = at_peace(state);
    Combat nobody(state, bag, record);
    return preload_all(nobody);
}

bool is_armed(GameState state, const std::string& bag) {
    Dict record = Combat::new_battle("homes");
    Combat fight(state, bag, record);
    fight.choose_initial();
    return held(fight, 0) != 0 || held(fight, 1) != 0;
}

Int empty_weapon(GameState state, const std::string& bag) {
    Dict record = Combat::new_battle("homes");
    Combat fight(state, bag, record);
    fight.choose_initial();
    for (Int slot = 0; slot < 2; ++slot) {
        const Int uid = held(fight, slot);
        const WeaponProfile weapon = fight.weapon_profile(uid);
        if (uid != 0 && weapon.is_ranged() && state.item(uid)["state"]["loaded"].whole() == 0 &&
            fight.ammo_count(weapon.ammo) == 0)
            return uid;
    }
    return 0;
}

bool would_win(const GameState& shop, const std::string& bag, Int health, Int threat) {
    constexpr Int MOST = 2, LONGEST = 3000;  // fights out of three, and ticks
    Int won = 0, lost = 0;
    while (won < MOST && lost < MOST) {
        GameState state = shop;
        Dict record = Combat::new_battle_five("homes", health, threat, 1 + won + lost);
        Combat fight(state, bag, record);
        fight.choose_initial();
        preload_all(fight);
        for (Int tick = 0; tick < LONGEST && fight.is_fighting(); ++tick) fight.act("tick", 1);
        ++(record["status"] == "won" ? won : lost);
    }
    return won == MOST;
}

std::string scarce_rounds(GameState state, const std::string& bag, Int health, Int threat) {
    constexpr Int PLENTY = 999;
    Dict record = Combat::new_battle("homes");
    Combat fight(state, bag, record);
    fight.choose_initial();
    std::vector<std::string> names;
    for (Int slot = 0; slot < 2; ++slot) {
        const std::string ammo = fight.weapon_profile(held(fight, slot)).ammo;
        const std::string& name = ItemCatalog::name_of(ammo);
        if (ammo.empty() || std::ranges::count(names, name) > 0) continue;
        names.push_back(name);
        state.store_item(Dict{{"uid", state.next_uid++},
                              {"kind", ammo},
                              {"inventory", bag},
                              {"quantity", PLENTY},
                              {"state", Dict()}});
    }
    return !names.empty() && would_win(state, bag, health, threat) ? joined(names, "、") : "";
}

}  // namespace CombatEquipment
