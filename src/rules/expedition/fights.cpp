// A fight on an outing: who asks for what, the clock that runs with it, how it ends, and medicine in it or
// after it.
#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/combat/combat.h"
#include "rules/combat/combat_equipment.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/old_street.h"
#include "rules/expedition/survival.h"
#include "rules/expedition/zombie_loot.h"
#include "rules/trips/field_context.h"

std::string Exploration::battle_action(const std::string& action, const Value& argument) {
    constexpr Int TICKS_A_MINUTE = 20, LATEST = 1740;
    if (record["status"] != "combat" || record["battle"].empty()) return "当前没有进行中的战斗。";
    const Edit battle = record.edit("battle");
    const Int minutes_before = battle["ticks"].whole() / TICKS_A_MINUTE;
    {
        Combat fight(state, bag_grid(), battle);
        if (std::string refusal = _fight(fight, action, argument); !refusal.empty()) return refusal;
        state.minute =
            std::min(LATEST, state.minute + battle["ticks"].whole() / TICKS_A_MINUTE - minutes_before);
        // Past midnight he only wants to get away. What still keeps him is asked again at the next action.
        if (state.minute >= GameState::MIDNIGHT && fight.is_fighting() && battle["retreat"].whole() == 0)
            fight.act("retreat");
    }
    survival.injured = battle["injured"].flag();
    survival.health = std::max<Int>(1, battle["health"].whole());

    if (battle["status"] == "lost") finish_return("defeated");
    if (battle["status"] == "escaped") finish_return("withdrawn");
    if (battle["status"] == "won") _win();
    return "";
}

// Before the fight the player may still slip away, or load his guns and dress in peace.
std::string Exploration::_fight(Combat& fight, const std::string& action, const Value& argument) {
    const Edit& battle = fight.data;
    const bool prepares = battle["preparation"].flag();
    if (prepares && action == "reload") return CombatEquipment::preload_all(fight);
    if (prepares && action == "retreat") {
        battle["retreat_attempts"] += 1;
        if (fight.retreat_succeeds()) {
            battle["status"] = "escaped";
            return "";
        }
        fight.fail_retreat();
        battle["preparation"] = false;
        battle["paused"] = false;
        return "";
    }
    if (std::string refusal = fight.act(action, argument); !refusal.empty()) return refusal;
    if (prepares && action == "armor") battle["action_lock"] = 0;
    if (action == "pause" && !argument.flag()) battle["preparation"] = false;
    return "";
}

void Exploration::_win() {
    const Edit battle = record.edit("battle");
    if (!record["cleared"].contains(current_node())) record.edit("cleared").push(current_node());
    if (battle.get("retreat_requested", battle["retreat"].whole() > 0)) {
        finish_return("withdrawn");
        return;
    }
    record.set("status", "route");
    if (!has_five_levels()) OldStreet::prepare_loot(*this, current_node());
    ZombieLoot::append_rewards(
        record, text_hash(format_text("%d:%s:%s:%s:%d", record["day"], current_place(), current_node(),
                                      to_text(record["path"]), record["start_uid"])));
}

std::string Exploration::use_medicine(Int uid) {
    if (record["status"] == "combat") return battle_action("medicine", uid);
    const FieldContext here = field_context(*this);
    if (here.is_home()) return survival.use_medicine(state, uid);
    if (!state.has_item(uid)) return "找不到药物。";
    if (state.item(uid)["inventory"] != state.inner_id(here.bag)) return "探索中只能使用随身背包里的药物。";
    survival.health = player_health();
    if (std::string refusal = survival.use_medicine(state, uid); !refusal.empty()) return refusal;
    if (!record["battle"].empty()) {  // the fight is won, but its record still tells how he is
        record.edit("battle")["health"] = survival.health;
        record.edit("battle")["injured"] = survival.injured;
    }
    return "";
}
