#include "screens/day/main.h"

#include "engine/scene.h"
#include "rules/day/explore_action.h"
#include "rules/day/start_up.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/fishing/fishing_bait.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/trade/trading.h"
#include "rules/trips/road_fight.h"
#include "screens/guide/guide_record.h"
#include "screens/kit/exploration_confirmation.h"

Main::Main(std::string name, SaveStore store)
    : Control(std::move(name)),
      save_store(std::move(store)),
      guidance(add<GuideRecord>(*this)),
      _device(add<Node>("Device")) {
    _load();
}

Main::Main(std::string name, SaveStore store, const SaveSnapshot& first_morning)
    : Control(std::move(name)),
      save_store(std::move(store)),
      guidance(add<GuideRecord>(*this)),
      _device(add<Node>("Device")) {
    cycle.restore(first_morning);
}

void Main::_load() {
    std::string problem = cycle.load_from(save_store);
    _save_blocked = !problem.empty();
    if (_save_blocked) _last_save_error = problem + "请保留原存档；确认重新开始后才会覆盖。";
}

void Main::bring_up_to_date() {
    if (_save_blocked) return;
    _last_save_error = StartUp::bring_up_to_date(cycle);
    _save_blocked = !_last_save_error.empty();
}

std::string Main::bring_gear_up_to_date() {
    if (save_blocked() || (!FishingRods::is_old(state) && !FishingBait::is_old(state))) return "";
    const std::string refusal = act("fishing_migrate");
    return refusal.empty() ? state.side_values["quick_action_message"].text() : refusal;
}

std::string Main::defeat_of_today() const {
    const Exploration& outing = cycle.exploration();
    if (cycle.is_away() || cycle.survival().health > Survival::AFTER_A_DEFEAT) return "";
    const std::string on_the_road = FreightTrade::defeat_of_today(state);
    if (!on_the_road.empty()) return on_the_road;
    return outing.record["day"] == state.day ? outing.cost_of_defeat() : "";
}

// The save of the new shop is there before anything of the old one goes: its last file with the next save.
std::string Main::start_over(const SaveSnapshot& first_morning) {
    background.finish();
    if (busy()) return BUSY;
    auto hold = actions.hold();
    if (std::string refusal = save_store.write(first_morning); !refusal.empty()) return refusal;
    _save_blocked = false;
    _last_save_error.clear();
    return cycle.restore(first_morning);
}

void Main::begin() {
    for (Signal<>* changed : {&state.changed, &trading.changed, &cycle.changed})
        on(*changed, [this] {
            refresh();
            queue_save();
        });
    on(actions.released(), [this] {
        if (_refresh_wanted) refresh();
        if (_save_queued) queue_save();
        _follow_device();
    });
    _device.runs_while_paused = true;
    refresh();
    queue_save();
}

std::string Main::obstacle() const {
    if (busy()) return BUSY;
    return save_blocked() ? UNREADABLE : "";
}

std::string Main::perform(const std::function<std::string()>& step) {
    background.finish();
    if (!can_act()) return obstacle();
    auto hold = actions.hold();
    std::string refusal = step();
    if (refusal.empty()) {
        _save_queued = false;  // it has written what waited, too
        _last_save_error.clear();
    } else if (save_store.overtaken()) {
        _last_save_error = refusal;
    }
    refresh();
    return refusal;
}

std::string Main::act(const std::string& action, const Value& argument) {
    return perform([&] { return explore_action(cycle, save_store, action, argument); });
}

void Main::queue_save() {
    if (save_blocked()) return;
    _save_queued = true;
    later([this] { _save_if_due(); });
}

void Main::_save_if_due() {
    if (!_save_queued || !can_act()) return;  // whoever acts tells when he is done
    save_store.is_flushed() ? _save() : _follow_device();
}

// Beside the player's hands.
void Main::_follow_device() {
    if (_flushes.active()) return;
    _flushes = _device.run([this]() -> Routine {
        do co_await next_frame();
        while (!save_store.is_flushed());
        _hear_device();
        later([this] { _save_if_due(); });
    });
}

// A save that is refused in the end has failed like any other.
void Main::_hear_device() {
    const std::string refusal = save_store.flush();
    if (refusal.empty()) return;
    _last_save_error = refusal;
    show_save_warning();
}

std::string Main::write_world() {
    auto hold = actions.hold();
    const LayoutCheck checked = prepare_layout_snapshot(cycle.snapshot());
    if (!checked.error.empty()) return checked.error;
    std::string problem = save_store.write(checked.snapshot);
    return problem.empty() && checked.moved > 0 ? cycle.restore(checked.snapshot) : problem;
}

void Main::_save() {
    _last_save_error = write_world();
    _save_queued = false;
    show_save_warning();
}

// Also in the middle of a night: whatever plays then, the world is whole.
std::string Main::save_now() {
    background.finish();
    if (save_blocked()) return UNREADABLE;
    _save();
    _hear_device();
    return _last_save_error;
}

void Main::refresh() {
    _refresh_wanted = true;
    later([this] { _refresh_now(); });
}

void Main::_refresh_now() {
    if (!_refresh_wanted || busy() || Scene::get().dragging() || !is_seen()) return;
    _refresh_wanted = false;
    show_world();
}

void Main::notice(Notice notice) {
    if (notice == Notice::to_background) save_now();
    if (notice == Notice::drag_ended && _refresh_wanted) refresh();
    Control::notice(notice);
}

// One that can't be read is left as it is. That it went on elsewhere may turn out only now: then he is told,
// and the next time he may go.
std::string Main::save_before_leaving() { return save_blocked() ? "" : save_now(); }

std::string Main::leave(To where) {
    background.finish();
    const std::string refusal = busy() ? BUSY : save_before_leaving();
    if (refusal.empty()) left(where);
    return refusal;
}

void Main::ask_to_leave() {
    ExplorationConfirmation::ask(*this,
                                 {.name = "LeaveUnreadableShop",
                                  .title = "存档无法读取",
                                  .text = _last_save_error + "\n\n要先回主菜单吗？",
                                  .accept = "返回主菜单",
                                  .cancel = "留在这里"},
                                 [this] { leave(); });
}
