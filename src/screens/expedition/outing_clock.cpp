#include "screens/expedition/outing_clock.h"

#include <utility>

#include "engine/scene.h"
#include "rules/day/explore_action.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"

OutingClock::OutingClock(ExplorationPanel& panel) : Node("OutingClock"), _panel(panel) {
    on(panel.game.actions.released(), [this] {  // whoever kept the game busy
        if (!_waiting.empty()) later([this] { _go_on(); });
    });
}

bool OutingClock::stands_still() const {
    return _halted || _panel.is_playing() || _panel.is_covered() || !Scene::get().window_has_focus();
}

bool OutingClock::run(const std::string& action, const Value& argument, const GoesOn& goes_on) {
    if (stands_still() || _panel.game.busy()) return false;
    _start({action, argument, nullptr}, goes_on);
    return true;
}

void OutingClock::follow(OutingStep step) {
    std::erase_if(_waiting, [&](const OutingStep& other) { return other.action == step.action; });
    _waiting.push_back(std::move(step));
    _go_on();
}

void OutingClock::_start(const OutingStep& step, const GoesOn& goes_on) {
    Main& game = _panel.game;
    const auto told = std::make_shared<Dict>();
    const auto settle = [this, told, step, goes_on](const std::string& refusal) {
        if (refusal.empty()) tell_explore_action(_panel.game.state, *told);
        _settle(step, goes_on, refusal);
    };
    const auto operation = [told, action = step.action, argument = step.argument](DayCycle& copy) {
        return try_explore_action(copy, action, argument, *told);
    };
    if (game.background.start(operation, settle, levels_of(step.action))) return;
    settle(game.save_blocked() ? "当前不能安全保存，请先处理存档提示。" : "进度没有存上，请再试一次。");
    game.refresh();
}

void OutingClock::_settle(const OutingStep& step, const GoesOn& goes_on, const std::string& refusal) {
    if (refusal.empty())
        reset();
    else if (!goes_on || !goes_on(refusal))
        halt(step, refusal);
    if (!refusal.empty()) _panel.say(refusal);
    if (step.then) step.then(refusal);
    _go_on();
}

void OutingClock::_go_on() {
    if (_panel.game.busy()) return;
    std::erase_if(_waiting, [](const OutingStep& step) { return step.still_counts && !step.still_counts(); });
    if (_waiting.empty()) return;
    const OutingStep next = _waiting.front();
    _waiting.erase(_waiting.begin());
    _start(next, [](const std::string&) { return true; });  // what the player does may be refused
}

void OutingClock::finish() {
    _panel.game.background.finish();
    while (!_waiting.empty() && !_panel.game.busy()) {
        _go_on();
        _panel.game.background.finish();
    }
}

void OutingClock::halt(OutingStep step, const std::string& refusal) {
    _halted = true;
    _failed = std::move(step);
    for (const OutingStep& dropped : std::exchange(_waiting, {}))
        if (dropped.then) dropped.then(refusal);
}

void OutingClock::reset() { _halted = false; }

void OutingClock::retry() {
    if (_halted) _panel.dispatch(_failed.action, _failed.argument, _failed.then);
}
