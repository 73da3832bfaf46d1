/*
 * Runs the player's actions in the wood as named steps on the hunt's record. `apply` checks the
 * place, finds the step in a table, completes an existing record, and tests pause and weapon
 * before it hands over. The phase in the record then decides what a step may do: a living animal
 * can be left alone, a dead one searched once. A step answers with a refusal for the player, or
 * with an empty text when it went through. What is taken from an animal goes to the outing's
 * "pending" list, where it lies on the ground.
 */
#include "rules/hunting/hunting.h"

#include <algorithm>

#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/hunting/dead_eye.h"
#include "rules/hunting/game_animals.h"
#include "rules/hunting/hunt_clock.h"
#include "rules/hunting/hunt_weapons.h"
#include "rules/hunting/hunting_pelts.h"
#include "rules/hunting/hunting_trail.h"
#include "rules/items/item_catalog.h"
#include "rules/livestock/livestock.h"

namespace Hunting {

bool at_woods(const DayCycle& cycle) {
    const Exploration& outing = cycle.exploration();
    return outing.is_on_route() && !outing.is_waiting() && outing.current_place() == PLACE_ID;
}

const Value& data(const DayCycle& cycle) { return cycle.exploration().record["hunting"]; }

bool is_alive(const Value& hunt) { return is_one_of(hunt["phase"], {"alive", "alert"}); }

// The warning that nothing else will be met today is added only for a living animal, and only when
// no tracks are left.
std::string left_behind(const DayCycle& cycle) {
    const Value& hunt = data(cycle);
    if (!at_woods(cycle) || (hunt["phase"] != "dead" && !is_alive(hunt))) return "";
    const std::string& name = find_animal(hunt["animal"])->name;
    if (!is_alive(hunt)) return format_text("打到的%s还没收取，离开猎场就没了。", name);
    return format_text("离开猎场，%s就会跑掉。", name) +
           (HuntingTrail::has_tracks(cycle) ? "" : "今天不会再遇到别的猎物。");
}

// A trail without `walked` is charged by its position `s` instead. Rounding up makes a begun
// minute count whole, and another place on the map adds nothing.
Int minutes_out_of_the_wood(const Value& expedition) {
    if (Exploration::place_of(expedition) != PLACE_ID) return 0;
    const Value& trail = expedition["hunting"]["trail"];
    return ceiled(trail.get("walked", trail["s"].real()) / HuntingTrail::METRES_FOR_MINUTE_BACK);
}

// Steps

namespace {

// Asking for the state that already holds changes nothing, with one exception: a running clock
// whose stamp lies ahead is stamped anew. Before a weapon is chosen there is no record, and the
// step simply succeeds.
std::string pause(DayCycle& /*cycle*/, const Edit& hunt, const Value& value) {
    if (!value.is_flag()) return "暂停状态无效。";
    const bool changes = paused(hunt) != value.flag() || (!value.flag() && clock_needs_rebase(hunt));
    if (hunt.is_dict() && changes) set_paused(hunt, value.flag());
    return "";
}

// The refusals come before any change. The first choice creates the record, another weapon changes
// it, and the same weapon again leaves it as it is.
std::string select(DayCycle& cycle, const Edit& hunt, const Value& weapon) {
    constexpr Int CHANGE_MS = 1000;
    if (!weapon.is_whole()) return "请选择狩猎武器。";
    if (std::string refusal = weapon_error(cycle, weapon.whole()); !refusal.empty()) return refusal;
    if (hunt["volley"].flag()) return "正在射击标记，结束后再换武器。";
    if (!hunt.is_dict()) {
        cycle.exploration().record.set("hunting", Dict{{"weapon", weapon},
                                                       {"phase", "ready"},
                                                       {"seq", 0},
                                                       {"kills", 0},
                                                       {"shots", 0},
                                                       {"ready_at", 0},
                                                       {"deadline", 0},
                                                       {"animal", animals().front().id},
                                                       {"health", animals().front().health},
                                                       {"message", "准备就绪"}});
        // The new record has no `time` yet, so the hunt's time begins at the reading of the wall
        // clock.
        set_paused(hunt, false);
        HuntingTrail::ensure(cycle, hunt);
    } else if (hunt["weapon"] != weapon) {
        // Marks and dead-eye end before `clock` is asked below, because that clock is reckoned
        // from the dead-eye record.
        clear_marks(hunt);
        end_dead_eye(hunt);
        hunt["weapon"] = weapon;
        // Changing can't shorten a wait that is already longer: at clock 5000 a `ready_at` of 5400
        // becomes 6000, but one of 8000 stays.
        hunt["ready_at"] = std::max(hunt["ready_at"].whole(), clock(hunt) + CHANGE_MS);
        const std::string& name = ItemCatalog::name_of(cycle.state.item(weapon.whole())["kind"]);
        hunt["message"] = "已换用" + name;
    }
    return "";
}

Value find_of(const std::string& kind, const Dict& state) {
    return Dict{{"kind", kind}, {"quantity", 1}, {"state", state}, {"tutorial", false}};
}

List spoils(const Value& hunt, const GameAnimal& animal, Int day) {
    constexpr Int LARGEST_PIECE = 400;
    List finds{find_of(animal.pelt, {{"pelt_quality", HuntingPelts::quality(hunt)},
                                     {"pelt_grid_version", 2},
                                     {"pelt_price_version", HuntingPelts::CURRENT_PRICE_VERSION}})};
    // 1000 grams become pieces of 400, 400 and 200. An animal without meat leaves just the pelt.
    for (Int left = animal.grams; left > 0; left -= LARGEST_PIECE) {
        const Int grams = std::min(left, LARGEST_PIECE);
        finds.push(find_of(Livestock::meat_kind(grams), {{"mass_g", grams}, {"born_day", day}}));
    }
    return finds;
}

// All refusals stand before the costs, so a search that is turned down takes neither stamina nor
// time. Searching again succeeds without cost and without a second pelt.
std::string search(DayCycle& cycle, const Edit& hunt, const Value& /*argument*/) {
    Exploration& outing = cycle.exploration();
    if (hunt["phase"] == "searched") return "";
    if (hunt["phase"] != "dead") return "猎物倒下后才能搜索。";
    if (HuntingTrail::distance(hunt) > HuntingTrail::IN_REACH) return "推动摇杆，靠近猎物到3米内采集。";
    if (cycle.survival().stamina < SEARCH_STAMINA) return "采集需要4点体力，请先补充口粮。";
    if (!outing.has_time_for(SEARCH_MINUTES)) return "天色太晚，请先回家。";
    cycle.survival().stamina -= SEARCH_STAMINA;
    cycle.state.minute += SEARCH_MINUTES;

    // Unclaimed spoils of an earlier animal are dropped here, before the new ones are laid down.
    // What remains in "pending" is the player's own and is put after the new finds.
    forget_spoils(cycle);
    const GameAnimal& animal = *find_animal(hunt["animal"]);
    List ground = spoils(hunt, animal, cycle.state.day);
    for (const Value& laid_down : outing.record["pending"].list()) ground.push(laid_down);
    outing.record.set("pending", ground);
    hunt["phase"] = "searched";
    hunt["message"] = format_text("已搜索%s，物资可收进随身背包。", animal.name);
    return "";
}

std::string resolve(DayCycle& /*cycle*/, const Edit& /*hunt*/, const Value& /*argument*/) {
    return "请按猎物的实际距离处理遭遇。";
}

// The phase leaves the living ones, so marks and dead-eye have to go with it; a save with marks on
// an animal that isn't alive would not pass its check.
std::string retreat(DayCycle& cycle, const Edit& hunt, const Value& /*argument*/) {
    if (!is_alive(hunt)) return "当前不需要撤开。";
    hunt["phase"] = "escaped";
    hunt["message"] =
        HuntingTrail::has_tracks(cycle) ? "你退回了掩体，可继续寻找下一只猎物。" : HuntingTrail::NO_TRACKS;
    clear_marks(hunt);
    end_dead_eye(hunt);
    return "";
}

// Finds on the ground hold him back unless the argument says that he leaves them. He may also go
// home without ever having chosen a weapon, and then there is no record to tidy.
std::string leave(DayCycle& cycle, const Edit& hunt, const Value& leaves_finds) {
    Exploration& outing = cycle.exploration();
    if (!leaves_finds.is_flag()) return "请选择撤离方式。";
    if (outing.units_on_ground() > 0 && !leaves_finds.flag()) return "还有物资未收取。";
    if (hunt.is_dict()) {
        end_dead_eye(hunt);
        clear_marks(hunt);
    }
    return outing.return_home();
}

struct Step {
    std::string_view name;
    std::string (*run)(DayCycle& cycle, const Edit& hunt, const Value& argument);
    enum class When {
        always,   // before a weapon has been chosen, too
        hunting,  // also while the hunt is paused
        time_runs
    } when;
};
using When = Step::When;

// The steps marked `always` can meet a hunt without a record, so each of them tests for that
// itself before it writes to it. The others are reached only once the record is there.
constexpr Step STEPS[] = {
    {"hunting_pause", pause, When::always},
    {"hunting_select", select, When::always},
    {"hunting_leave", leave, When::always},
    {"hunting_next", HuntingTrail::continue_walk, When::hunting},
    {"hunting_reload", reload, When::hunting},
    {"hunting_search", search, When::hunting},
    {"hunting_cancel_marks", cancel_marks, When::hunting},
    {"hunting_step", HuntingTrail::step, When::time_runs},
    {"hunting_place", HuntingTrail::place, When::time_runs},
    {"hunting_shoot", shoot, When::time_runs},
    {"hunting_mark_shoot", shoot_mark, When::time_runs},
    {"hunting_mark", mark, When::time_runs},
    {"hunting_volley", begin_volley, When::time_runs},
    {"hunting_dead_eye", toggle_dead_eye, When::time_runs},
    {"hunting_resolve", resolve, When::time_runs},
    {"hunting_retreat", retreat, When::time_runs},
};

}  // namespace

// The record is completed before the step is judged, so even a refused step may fill in its trail.
// A running hunt is stamped anew before each accepted step other than the pause. A stamp ahead of
// the wall is left alone: time then stands still until the wall catches up or `pause` sets it
// going.
std::string apply(DayCycle& cycle, const std::string& action, const Value& argument) {
    if (!at_woods(cycle)) return "请先前往林缘猎场。";
    const auto step = std::ranges::find(STEPS, action, &Step::name);
    if (step == std::end(STEPS)) return "未知狩猎操作。";
    const Edit hunt = cycle.exploration().record.edit("hunting");
    const bool is_hunting = hunt.is_dict();
    if (is_hunting) HuntingTrail::ensure(cycle, hunt);
    if (step->when == When::time_runs && paused(hunt)) return "狩猎已暂停，请先关闭背包或当前面板。";
    if (step->when != When::always && !is_hunting) return "请先选择武器。";
    // If somebody puts the clock back after a sudden end, the hunt goes on from its last step.
    if (is_hunting && step->run != pause && !paused(hunt) && !clock_needs_rebase(hunt))
        set_paused(hunt, false);
    return step->run(cycle, hunt, argument);
}

// An entry with `returned_uid` is one that the player put down himself; anything else in "pending"
// is dropped.
void forget_spoils(DayCycle& cycle) {
    List kept;
    for (const Value& find : cycle.exploration().record["pending"].list())
        if (find.has("returned_uid")) kept.push(find);
    cycle.exploration().record.set("pending", kept);
}

}  // namespace Hunting
