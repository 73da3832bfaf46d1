#include "rules/combat/combat_items.h"

#include <algorithm>
#include <cstdlib>
#include <set>

#include "rules/combat/battlefield.h"
#include "rules/combat/combat.h"
#include "rules/combat/combat_audio_events.h"
#include "rules/items/game_state.h"

using Battlefield::lower;

namespace CombatItems {

namespace {

constexpr Throwable TYPES[] = {
    {"molotov", 260, 0, 80, 4, "形成燃烧区域，持续 8 秒，每秒造成 4 点伤害；重叠火焰不叠加。"},
    {"grenade", 350, 12, 0, 50, "投出后 1.2 秒爆炸，对范围内全部敌人造成 50 点伤害。"},
};
constexpr Int PULSE = 10, FLASH = 5;  // ticks
constexpr Int MOST_PROJECTILES = 4;

void explode(Combat& fight, const Throwable& type, Int distance) {
    for (const Edit& enemy : fight.enemies()) {
        if (!in_area(enemy, distance, type.radius)) continue;
        lower(enemy, "health", type.damage);
        if (!Battlefield::is_alive(enemy)) enemy["blast_origin"] = distance;
    }
    fight.data["explosion_flash"] = Dict{{"distance", distance}, {"ticks", FLASH}};
}

// Who stands in a fire when it flares up, once a second.
using Burning = std::set<Int>;

// Whether there is still something of it.
bool advance(Combat& fight, Edit projectile, Burning& burning) {
    const Throwable* type = find(projectile["kind"]);
    if (!type) return false;
    const Int distance = projectile["distance"].whole();
    if (projectile["fuse"].whole() > 0) {
        lower(projectile, "fuse");
        if (projectile["fuse"].whole() > 0) return true;
    }
    if (type->duration == 0) {
        explode(fight, *type, distance);
        return false;
    }
    if (projectile["remaining"] == type->duration)
        CombatAudioEvents::emit(fight.state, "molotov_land", std::string(type->kind));
    lower(projectile, "remaining");
    lower(projectile, "pulse");
    if (projectile["pulse"].whole() == 0) {
        projectile["pulse"] = PULSE;
        for (const Edit& enemy : fight.enemies())
            if (in_area(enemy, distance, type->radius)) burning.insert(enemy["id"].whole());
    }
    return projectile["remaining"].whole() > 0;
}

void burn(Combat& fight, const Burning& burning) {
    for (const Edit& enemy : fight.enemies()) {
        lower(enemy, "burn_cooldown");
        if (!burning.contains(enemy["id"].whole()) || enemy["burn_cooldown"].whole() > 0) continue;
        lower(enemy, "health", find("molotov")->damage);
        enemy["burn_cooldown"] = PULSE;
    }
}

}  // namespace

const Throwable* find(const std::string& kind) {
    const Throwable* type = std::ranges::find(TYPES, kind, &Throwable::kind);
    return type == std::end(TYPES) ? nullptr : type;
}

std::string description(const std::string& kind) { return find(kind) ? find(kind)->description : ""; }

bool in_area(const Value& enemy, Int distance, Int radius) {
    return Battlefield::has_arrived(enemy) && std::abs(enemy["distance"].whole() - distance) <= radius;
}

std::string throw_item(Combat& fight, const Value& throwing) {
    const Value &uid = throwing["uid"], &distance = throwing["distance"];
    if (!uid.is_whole() || !distance.is_whole()) return "请选择道具和落点。";
    if (fight.data["paused"].flag()) return "请先继续战斗再投掷。";
    if (fight.data["stun"].whole() > 0) return "眩晕中无法投掷。";
    if (fight.data["throw_cooldown"].whole() > 0) return "投掷道具正在冷却。";
    if (!distance.is_whole(0, Combat::FARTHEST)) return "落点超出投掷范围。";
    const Value item = fight.state.item(uid.whole());
    const Throwable* type = find(item["kind"]);
    if (!type || item["inventory"] != fight.bag) return "只能使用背包里的投掷道具。";

    fight.state.use_up(uid.whole());
    fight.data["throw_cooldown"] = THROW_COOLDOWN;
    List projectiles = Value(fight.data["projectiles"]);
    projectiles.push(Dict{{"kind", type->kind},
                          {"distance", distance},
                          {"fuse", type->fuse},
                          {"remaining", type->duration},
                          {"pulse", PULSE}});
    fight.data["projectiles"] = projectiles;
    CombatAudioEvents::emit(fight.state, "throw", item["kind"]);
    return "";
}

void tick(Combat& fight) {
    lower(fight.data, "throw_cooldown");
    lower(fight.data["sweep_flash"], "ticks");
    const Value projectiles = fight.data["projectiles"];
    Burning burning;
    if (!projectiles.empty()) {
        List left;
        for (Value projectile : projectiles.list())
            if (advance(fight, projectile, burning)) left.push(projectile);
        fight.data["projectiles"] = left;
    }
    burn(fight, burning);
    lower(fight.data["explosion_flash"], "ticks");
}

// Of what a save holds.

static std::string projectile_error(const Value& projectile) {
    const Throwable* type = find(projectile["kind"]);
    if (!type) return "投掷效果类型无效。";
    for (const KeyView key : {KeyView("distance"), KeyView("fuse"), KeyView("remaining"), KeyView("pulse")})
        if (!projectile[key].is_whole(0, INT64_MAX)) return "投掷效果数值无效。";
    const bool fits =
        projectile["distance"].is_whole(0, Combat::FARTHEST) && projectile["fuse"].is_whole(0, type->fuse) &&
        projectile["remaining"].is_whole(0, type->duration) && projectile["pulse"].is_whole(1, PULSE);
    return fits ? "" : "投掷效果超出范围。";
}

static std::string marks_error(const Value& enemy) {
    if (!enemy.is_dict()) return "敌人记录无效。";
    const bool fell_here =
        enemy["blast_origin"].is_whole(0, Combat::FARTHEST) && !Battlefield::is_alive(enemy);
    if (enemy.has("blast_origin") && !fell_here) return "爆炸击败记录无效。";
    return !enemy.has("burn_cooldown") || enemy["burn_cooldown"].is_whole(0, PULSE) ? "" : "燃烧冷却无效。";
}

static bool is_flash(const Value& flash, const KeyView& place) {
    return flash["ticks"].is_whole(0, FLASH) && flash[place].is_whole(0, Combat::FARTHEST);
}

std::string validation_error(const Value& battle) {
    if (battle.has("throw_cooldown") && !battle["throw_cooldown"].is_whole(0, THROW_COOLDOWN))
        return "投掷冷却无效。";
    const Value& projectiles = battle["projectiles"];
    if (battle.has("projectiles") && (!projectiles.is_list() || projectiles.size() > MOST_PROJECTILES))
        return "投掷效果记录无效。";
    for (const Value& projectile : projectiles.list())
        if (std::string error = projectile_error(projectile); !error.empty()) return error;
    for (const Value& enemy : battle["enemies"].list())
        if (std::string error = marks_error(enemy); !error.empty()) return error;
    if (battle.has("sweep_flash") && !is_flash(battle["sweep_flash"], "range")) return "战斗效果无效。";
    if (battle.has("explosion_flash") && !is_flash(battle["explosion_flash"], "distance"))
        return "战斗效果无效。";
    return "";
}

}  // namespace CombatItems
