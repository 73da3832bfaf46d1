// Shooting and loading.
#include <algorithm>

#include "base/text.h"
#include "rules/combat/combat_audio_events.h"
#include "rules/combat/combat_equipment.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/outing_equipment.h"
#include "rules/hunting/dead_eye.h"
#include "rules/hunting/game_animals.h"
#include "rules/hunting/hunt_clock.h"
#include "rules/hunting/hunt_weapons.h"
#include "rules/hunting/hunting.h"
#include "rules/hunting/hunting_awareness.h"
#include "rules/hunting/hunting_pelts.h"
#include "rules/hunting/hunting_trail.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/weapons.h"

namespace Hunting {

namespace {

Int milliseconds(double seconds) { return ceiled(seconds * 1000); }

// The player with his weapon in hand.
struct Shooter {
    DayCycle& cycle;
    const Edit& hunt;
    const Int uid = hunt["weapon"].whole();
    const Value item = cycle.state.item(uid);
    const WeaponProfile weapon = Weapons::profile(item);

    std::string refusal(bool waits = true) const;
    std::string spend_round() const;
    void wear_out() const;
    void hit(bool weak, bool is_marked) const;
    void kill(const GameAnimal& animal) const;
    std::string shoot(bool hits, bool weak, bool is_marked) const;
};

std::string Shooter::refusal(bool waits) const {
    if (waits && clock(hunt) < hunt["ready_at"].whole()) return "武器还未准备好。";
    if (item.is_nothing()) return "找不到本次武器，请更换武器。";
    if (!OutingEquipment::accessible(cycle, uid)) return "武器不在本次随身装备中。";
    if (!weapon.is_ranged()) return "狩猎只能使用弓、弩或枪械进行远程攻击。";
    return weapon.usable ? "" : "武器已损坏，请撤开并更换武器。";
}

std::string Shooter::spend_round() const {
    if (weapon.draw) return consume(cycle, weapon.ammo, 1).units > 0 ? "" : "箭矢已用完。";
    const Edit magazine = cycle.state.edit_item(uid)["state"];
    if (magazine["loaded"].whole() <= 0) return "请先装填弹药。";
    magazine["loaded"] -= 1;
    magazine["first_spent"] = true;
    if (magazine["loaded_loot"].whole() > 0) magazine["loaded_loot"] -= 1;
    return "";
}

void Shooter::wear_out() const {
    CombatEquipment::wear(cycle.state, uid);
    if (!Weapons::profile(cycle.state.item(uid)).usable) clear_marks(hunt);
}

// Who is hit for the first time, and not where it counts, always gets away.
void Shooter::hit(bool weak, bool is_marked) const {
    constexpr double FIRST_HIT = 0.6;  // the most that it takes, of a full health
    const GameAnimal& animal = *find_animal(hunt["animal"]);
    HuntingPelts::ensure_roll(cycle.state, hunt);
    HuntingPelts::record_hit(hunt, weak, weapon.ammo == "shell", animal.health,
                             weak && (is_marked || dead_eye_active(hunt)));
    Int damage = std::max<Int>(1, weak ? 2 * weapon.damage : weapon.damage);
    if (!weak && hunt["wounds"]["hits"] == 1) {
        const Int most = floored(static_cast<double>(animal.health) * FIRST_HIT);
        damage = std::min(damage, std::max<Int>(1, most));
    }
    hunt["health"] = std::max<Int>(0, hunt["health"].whole() - damage);
    hunt["message"] = format_text("%s · 伤害%d", weak ? "弱点命中 · 双倍" : "命中", damage);
    if (hunt["health"] == 0) kill(animal);
}

void Shooter::kill(const GameAnimal& animal) const {
    hunt["pelt_quality"] = HuntingPelts::quality(hunt);
    hunt["phase"] = "dead";
    hunt["kills"] += 1;
    clear_marks(hunt);
    end_dead_eye(hunt);
    hunt["message"] = format_text("%s已倒下 · 点击「搜索」收取物资", animal.name);
}

std::string Shooter::shoot(bool hits, bool weak, bool is_marked) const {
    if (std::string refusal = spend_round(); !refusal.empty()) return refusal;
    if (is_marked) {
        hunt["marks"].erase(0);
        if (hunt["marks"].empty()) clear_marks(hunt);
    }
    wear_out();
    CombatAudioEvents::emit(cycle.state, "attack", item["kind"]);
    hunt["ready_at"] = clock(hunt) + milliseconds(weapon.draw ? weapon.reload : weapon.interval);
    hunt["shots"] += 1;
    if (!is_alive(hunt)) {
        const bool is_over = is_one_of(hunt["phase"], {"dead", "searched"});
        hunt["message"] = is_over ? "已射击。" : "已射击，继续寻找猎物。";
    } else if (hits) {
        hit(weak, is_marked);
    } else {
        hunt["message"] = "未命中！猎物受到惊吓。";
    }
    if (!is_marked) end_dead_eye(hunt);
    if (is_alive(hunt)) HuntingAwareness::startled(hunt, true);
    return "";
}

}  // namespace

std::string shoot(DayCycle& cycle, const Edit& hunt, const Value& argument) {
    if (hunt["volley"].flag()) return "正在射击标记。";
    const Shooter shooter{cycle, hunt};
    if (std::string refusal = shooter.refusal(); !refusal.empty()) return refusal;
    const Value &hit = argument["hit"], &head = argument["head"], &weak = argument["weak"];
    if (!hit.is_flag() || !head.is_flag() || argument["seq"] != hunt["seq"])
        return "瞄准目标已变化，请重新射击。";
    if (!weak.is_flag() && !weak.is_nothing()) return "弱点命中无效。";
    if (!is_alive(hunt) && (hit.flag() || head.flag() || weak.flag())) return "当前没有可命中的猎物。";
    const bool reaches = HuntingTrail::range_error(cycle, hunt).empty();
    return shooter.shoot(hit.flag() && reaches, head.flag() || weak.flag(), false);
}

std::string shoot_mark(DayCycle& cycle, const Edit& hunt, const Value& /*argument*/) {
    if (!is_hunter(cycle) || !hunt["volley"].flag() || hunt["marks"].empty()) return "没有待射击的标记。";
    if (!is_alive(hunt)) return "当前没有可射击的猎物。";
    if (const std::string too_far = HuntingTrail::range_error(cycle, hunt); !too_far.empty()) {
        clear_marks(hunt);
        hunt["message"] = too_far;
        return "";
    }
    const Shooter shooter{cycle, hunt};
    if (std::string refusal = shooter.refusal(); !refusal.empty()) return refusal;
    return shooter.shoot(true, true, true);
}

// Out of the open pack he may give the order at any time: it is carried out when the hunt goes on.
std::string reload(DayCycle& cycle, const Edit& hunt, const Value& /*argument*/) {
    const bool is_paused = paused(hunt);
    const Shooter shooter{cycle, hunt};
    const WeaponProfile& weapon = shooter.weapon;
    if (std::string refusal = shooter.refusal(!is_paused); !refusal.empty()) return refusal;
    if (weapon.draw) return "弓箭直接消耗随身箭矢。";
    const Int room = weapon.magazine - shooter.item["state"]["loaded"].whole();
    if (room <= 0) return "弹匣已满。";
    const Spent rounds = consume(cycle, weapon.ammo, room);
    if (rounds.units == 0) return "没有可装填的对应弹药。";
    const Edit magazine = cycle.state.edit_item(shooter.uid)["state"];
    magazine["loaded"] += rounds.units;
    magazine["first_spent"] = false;
    if (rounds.found > 0) magazine["loaded_loot"] += rounds.found;
    hunt["ready_at"] = std::max(clock(hunt), hunt["ready_at"].whole()) + milliseconds(weapon.reload);
    hunt["message"] = is_paused ? "装填已安排，关闭背包后继续准备。"
                                : format_text("正在装填%s…", ItemCatalog::name_of(weapon.ammo));
    CombatAudioEvents::emit(cycle.state, "reload", shooter.item["kind"]);
    return "";
}

}  // namespace Hunting
