// Whether a saved fight can be trusted. Its roster is drawn again.
#include <algorithm>

#include "base/text.h"
#include "rules/combat/battle_waves.h"
#include "rules/combat/battlefield.h"
#include "rules/combat/combat.h"
#include "rules/combat/combat_items.h"
#include "rules/combat/combat_weapon_traits.h"
#include "rules/combat/enemies.h"
#include "rules/combat/medical.h"
#include "rules/day/checks.h"

namespace {

using SnapshotChecks::are_counts, SnapshotChecks::Check, SnapshotChecks::first_error, SnapshotChecks::flag,
    SnapshotChecks::whole;

struct StoredBattle {
    const Value& entries;
    const Value& items;
    std::string bag;
    const std::string& node = entries["node"];
    // Afterwards the player may lay down, pack away or sell what he fought with.
    bool is_fighting = entries["status"] == "fighting";
    Int version = entries.get("wave_version", 1);
    std::vector<Combat::Fighter> roster = {};  // once its version is sound

    const Value& item(const Value& uid) const { return items[uid.whole()]; }
    const WeaponProfile* weapon(const Value& uid) const { return Weapons::base_profile(item(uid)["kind"]); }
    bool is_carried(const Value& uid) const {
        const std::string& place = item(uid)["inventory"];
        return weapon(uid) && (place == bag || place == "hands");
    }
    bool is_held(const Value& uid) const {
        const auto& slots = entries["slots"].list();
        return std::ranges::any_of(slots, [&](const Value& slot) { return slot["uid"] == uid; });
    }
};
using Battle = const StoredBattle&;

bool is_in_grace(const Value& uid, Battle battle) {
    return uid.is_whole() && battle.is_fighting && battle.is_carried(uid) &&
           battle.item(uid)["state"].get("durability", 100) == 0;
}

std::string slot_error(const Value& slot, const Value& other, Battle battle) {
    if (!slot.is_dict()) return "装备位无效。";
    if (!are_counts(slot, {"uid", "equip", "reload"})) return "装备计时无效。";
    const Value& uid = slot["uid"];
    const Int equip = slot["equip"].whole(), reload = slot["reload"].whole();
    if (equip > 10 || reload > 100 || (equip > 0 && reload > 0)) return "装备计时超出范围。";
    if (uid == 0) return equip == 0 && reload == 0 ? "" : "空装备位不能计时。";
    if (uid == other["uid"] || (battle.is_fighting && !battle.is_carried(uid)))
        return "装备不在背包或重复装备。";
    if (!battle.is_fighting || reload == 0) return "";
    return battle.weapon(uid)->is_ranged() ? "" : "近战不能换弹。";
}

std::string slots_error(const Value& slots, Battle battle) {
    const Value& cooldowns = battle.entries["weapon_cooldowns"];
    if (!slots.is_list() || slots.size() != 2 || !cooldowns.is_dict()) return "装备位记录无效。";
    for (Int slot = 0; slot < 2; ++slot)
        if (std::string error = slot_error(slots[slot], slots[1 - slot], battle); !error.empty())
            return error;
    for (const auto& [key, ticks] : cooldowns.dict()) {
        const Value uid = key;
        const bool is_known = uid.is_whole() && (!battle.is_fighting || battle.weapon(uid));
        if (!is_known || !ticks.is_whole(0, 100)) return "武器冷却记录无效。";
    }
    return "";
}

std::string attack_error(const Value& attack, Battle battle) {
    if (!attack.is_dict()) return "攻击动作记录无效。";
    const Value &uid = attack["uid"], &target = attack["target"], &left = attack["remaining"],
                &total = attack["total"];
    if (!uid.is_whole() || !target.is_whole() || !left.is_whole() || !total.is_whole())
        return "攻击动作数值无效。";
    const bool fits = attack["kind"].is_text() && total.is_whole(1, 100) && left.is_whole(1, total.whole()) &&
                      target.is_whole(1, battle.entries["enemies"].size()) && battle.is_fighting;
    if (!fits) return "攻击动作范围无效。";
    if (uid == 0) return attack["kind"] == "" && total == 4 ? "" : "徒手动作无效。";
    const WeaponProfile* weapon = battle.weapon(uid);
    const bool is_ready = weapon && !weapon->is_shield() && battle.item(uid)["kind"] == attack["kind"];
    return is_ready && battle.is_held(uid) ? "" : "攻击武器不在装备位。";
}

bool has_config(Battle battle) {
    const Value& entries = battle.entries;
    return battle.version != 4 || (entries["threat_level"].is_whole(1, 5) &&
                                   entries["wave_seed"].is_whole() && entries["total_budget"].is_whole());
}

constexpr Check<StoredBattle> PLAYER[] = {
    {[](Battle battle) {
         const Value& status = battle.entries["status"];
         return battle.entries.is_dict() && BattleWaves::find(battle.node) &&
                is_one_of(status, {"fighting", "won", "lost", "escaped"}) &&
                battle.entries["paused"].is_flag() && battle.entries["enemies"].is_list();
     },
     "存档战斗结构无效。"},
    {CombatItems::validation_error},
    {"remote_enabled", flag, "存档远程开关无效。"},
    {"preparation",
     [](const Value& preparation, Battle battle) {
         return preparation.is_flag() && (!preparation.flag() || battle.entries["paused"].flag());
     },
     "存档战前准备状态无效。"},
    {"melee_choice", whole<0>, "存档武器选择无效。"},
    {"ranged_choice", whole<0>, "存档武器选择无效。"},
    {"wear_grace",
     [](const Value& worn, Battle battle) {
         return worn.is_list() &&
                std::ranges::all_of(worn.list(), [&](const Value& uid) { return is_in_grace(uid, battle); });
     },
     "存档战斗耐久记录无效。"},
    {Medical::validation_error},
    {"melee_cooldown", whole<0, 100>, "战斗冷却记录无效。"},
    {"jam", whole<0, 100>, "战斗冷却记录无效。"},
    {"jam_guard", whole<0, 100>, "战斗冷却记录无效。"},
    {"stun", whole<0, 100>, "战斗冷却记录无效。"},
    {"stun_guard", whole<0, 100>, "战斗冷却记录无效。"},
    {"unarmed_cd", whole<0, 100>, "战斗冷却记录无效。"},
    {"action_lock", whole<0, 100>, "战斗冷却记录无效。"},
    {"victory_wait", whole<0, 100>, "战斗冷却记录无效。"},
    {"player_attack_weapon",
     [](const Value& kind) { return kind == "" || (kind.is_text() && Weapons::base_profile(kind)); },
     "攻击武器记录无效。"},
    {"player_attack_seq", whole<0>, "攻击动画记录无效。"},
    {"player_attack_kind", [](const Value& kind) { return kind == "melee" || kind == "ranged"; },
     "攻击动画类型无效。"},
    {"attack_next_slot", whole<0, 1>, "攻击轮换记录无效。"},
    {"slots", slots_error},
    {"player_attack", attack_error},
    {"danger", whole<0, 2>, "存档夜间难度无效。"},
    {"wave_version", whole<1, 4>, "存档战斗波次版本无效。"},
    {has_config, "五级战斗配置无效。"},
    {[](Battle battle) {
         const Value& entries = battle.entries;
         return battle.version != 4 || !entries.has("roster_revision") ||
                entries["roster_revision"].is_whole(1, Combat::roster_revision());
     },
     "战斗名单修订版本无效。"},
};

std::string leading_weapon_error(Battle battle) {
    const Value& uid = battle.entries["weapon"];
    const bool reloads = battle.entries["reload"].whole() > 0;
    if (uid == 0) return reloads ? "徒手不能正在装填。" : "";
    if (!battle.is_fighting) return "";
    if (!battle.is_carried(uid)) return "存档战斗武器不在背包。";
    return reloads && !battle.weapon(uid)->is_ranged() ? "近战武器不能装填。" : "";
}

constexpr Check<StoredBattle> NUMBERS[] = {
    {[](Battle battle) {
         return battle.version != 4 ||
                battle.entries["total_budget"] == static_cast<Int>(battle.roster.size());
     },
     "五级战斗人数预算无效。"},
    {[](Battle battle) {
         return are_counts(battle.entries, {"health", "ticks", "weapon", "target", "cooldown", "reload"});
     },
     "存档战斗数值无效。"},
    {"medical_cooldown", whole<0, 30>, "存档药物冷却无效。"},
    {"retreat", whole<0, 30>, "存档撤退时间无效。"},
    {"retreat_cooldown", whole<0, Combat::RETREAT_FAILURE_COOLDOWN>, "撤退冷却无效。"},
    {"retreat_attempts", whole<0>, "撤退次数无效。"},
    {"retreat_failed", flag, "撤退结果无效。"},
    {"retreat_requested", flag, "返家请求无效。"},
    {[](Battle battle) {
         const Value& entries = battle.entries;
         const Int enemies = entries["enemies"].size();
         return entries["health"].whole() <= 100 && entries["cooldown"].whole() <= 100 &&
                entries["reload"].whole() <= 100 && enemies == static_cast<Int>(battle.roster.size()) &&
                entries["target"].whole() <= enemies;
     },
     "存档战斗范围无效。"},
    {leading_weapon_error},
};

// Of the enemies.

struct StoredEnemy {
    Battle battle;
    Int index;
    const Value& entries = battle.entries["enemies"][index];
    const Combat::Fighter& expected = battle.roster[static_cast<std::size_t>(index)];
    Int max_health = Combat::max_health(battle.entries, expected.kind);
    Int start = Combat::start_distance(index);
};
using Enemy = const StoredEnemy&;

// In version 2 they came by the clock.
bool is_on_time(Enemy enemy) {
    static constexpr Int ARRIVALS[] = {0, 0, 0, 80, 140, 200};
    if (enemy.battle.version != 2 || enemy.entries["forced_arrival"].flag()) return true;
    return enemy.entries["spawn_in"] ==
           std::max<Int>(0, ARRIVALS[enemy.index] - enemy.battle.entries["ticks"].whole());
}

bool is_untouched(Enemy enemy) {
    const Value& entries = enemy.entries;
    return enemy.battle.version != 2 || entries["spawn_in"].whole() == 0 ||
           (entries["health"] == enemy.max_health && entries["distance"] == enemy.start &&
            entries["cooldown"] == 0);
}

constexpr Check<StoredEnemy> ENEMY[] = {
    {[](Enemy enemy) {
         return enemy.entries["kind"] == enemy.expected.kind && enemy.entries["id"] == enemy.index + 1;
     },
     "存档敌人身份无效。"},
    {"attack_recovery", whole<0>, "敌人攻击动作记录无效。"},
    {"melee_windup", whole<0>, "敌人攻击动作记录无效。"},
    {"attack_seq", whole<0>, "敌人攻击动作记录无效。"},
    {"attack_recovery", whole<0, 6>, "敌人攻击动作超出范围。"},
    {"melee_windup", whole<0, 3>, "敌人攻击动作超出范围。"},
    {"xp_paid", flag, "敌人经验标记无效。"},
    {"forced_arrival",
     [](const Value& forced, Enemy enemy) {
         return forced.is_flag() && (!forced.flag() || enemy.entries["spawn_in"] == 0);
     },
     "敌人提前入场记录无效。"},
    {CombatWeaponTraits::enemy_error},
    {[](Enemy enemy) { return are_counts(enemy.entries, {"health", "distance", "cooldown"}); },
     "存档敌人数值无效。"},
    {[](Enemy enemy) {
         const Value& entries = enemy.entries;
         return entries["health"].whole() <= enemy.max_health &&
                entries["distance"].whole() <= (enemy.battle.version >= 3 ? Combat::FARTHEST : enemy.start) &&
                entries["cooldown"].whole() <= Enemies::get(enemy.expected.kind).interval;
     },
     "存档敌人状态超出范围。"},
    {[](Enemy enemy) {
         return enemy.battle.version < 3 ||
                are_counts(enemy.entries, {"spawn_in", "owner", "uses", "windup", "hidden"});
     },
     "敌人技能记录无效。"},
    {[](Enemy enemy) {
         const Value& entries = enemy.entries;
         return enemy.battle.version < 3 ||
                (entries["spawn_in"].whole() <= 600 &&
                 entries["owner"].whole() <= static_cast<Int>(enemy.battle.roster.size()) &&
                 entries["uses"].whole() <= 2 && entries["windup"].whole() <= 15 &&
                 entries["hidden"].whole() <= 20);
     },
     "敌人技能超出范围。"},
    {[](Enemy enemy) {
         return enemy.battle.version != 4 || !Battlefield::is_follower(enemy.entries) ||
                enemy.entries["owner"] == enemy.expected.owner;
     },
     "五级召唤预留身份无效。"},
    {is_on_time, "存档敌人到达时间无效。"},
    {is_untouched, "存档未出现敌人已经被改变。"},
};

std::vector<Combat::Fighter> expected_roster(Battle battle) {
    const Value& entries = battle.entries;
    if (battle.version == 4)
        return Combat::five_roster(battle.node, entries["threat_level"].whole(), entries["wave_seed"].whole(),
                                   entries.get("roster_revision", 1));
    const BattleWave* row = BattleWaves::find(battle.node);
    const List wave = battle.version == 3 ? Combat::wave_kinds(battle.node, entries["danger"].whole())
                                          : (battle.version == 2 ? row->wave : row->first_wave);
    std::vector<Combat::Fighter> roster;
    for (const Value& kind : wave.list()) roster.push_back({kind.text(), 0});
    return roster;
}

bool has_right_outcome(const Value& battle) {
    const bool is_cleared = std::ranges::none_of(battle["enemies"].list(), Battlefield::is_alive);
    const bool lives = battle["health"].whole() > 0;
    const bool is_nearly_won = battle["status"] == "fighting" && battle["victory_wait"].whole() > 0;
    if ((battle["status"] == "lost") == lives) return false;
    return (battle["status"] == "won") == (is_cleared && lives) || (is_cleared && lives && is_nearly_won);
}

}  // namespace

std::string Combat::validation_error(const Value& battle, const Value& items, Int bag_uid) {
    StoredBattle stored{battle, items, format_text("container_%d", bag_uid)};
    if (std::string error = first_error<StoredBattle>(PLAYER, stored); !error.empty()) return error;
    stored.roster = expected_roster(stored);
    if (std::string error = first_error<StoredBattle>(NUMBERS, stored); !error.empty()) return error;
    for (Int index = 0; index < battle["enemies"].size(); ++index)
        if (std::string error = first_error<StoredEnemy>(ENEMY, StoredEnemy{stored, index}); !error.empty())
            return error;
    return has_right_outcome(battle) ? "" : "存档战斗结果不一致。";
}
