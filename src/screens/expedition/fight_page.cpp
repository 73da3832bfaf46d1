#include "screens/expedition/fight_page.h"

#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/outing_steps.h"

FightPage::FightPage(ExplorationPanel& panel)
    : OutingPage(0), _panel(panel), _page(add<CombatPage>(panel.outing.current_place(), _host(), _fight())) {
    processing = true;
    _page.down = Fit::expand();
    refresh();
}

CombatPage::Fight FightPage::_fight() const {
    const Exploration& outing = _panel.outing;
    return std::make_shared<ShownFight>(_panel.game.state, outing.bag_grid(), outing.record["battle"]);
}

CombatHost FightPage::_host() {
    auto act = [this](const std::string& action, const Value& argument, const CombatHost::Answer& answer) {
        _panel.dispatch(action, argument, [page = Weak<FightPage>(this), answer](const std::string& refusal) {
            if (page) page->refresh();  // the answer may be seen on it
            answer(refusal);
        });
    };
    return {.act = act, .retreat = [this] { _panel.request("retreat", {}, _fight()->rules.retreat_hint()); }};
}

void FightPage::process(double seconds) {
    constexpr double TICK = 0.1;
    _since_tick += seconds;
    if (_since_tick < TICK) return;
    _since_tick = std::fmod(_since_tick, TICK);
    _panel.steps.tick();
}

bool FightPage::refresh() {
    if (_panel.outing.record["battle"]["preparation"].flag()) return false;
    _page.stamina = _panel.game.cycle.survival().stamina;
    _page.refresh(_fight());
    return true;
}

// The player is seen to fall before he reads what it has cost him.
bool FightPage::lets_go() {
    if (_has_fallen || _panel.outing.record["result"]["outcome"] != "defeated" || _panel.outing.active())
        return true;
    _has_fallen = true;
    run([](FightPage& page) -> Routine {
        const Holds::Hold hold = page._panel.playing.hold();  // then the panel is refreshed
        page._page.show_defeat();
        co_await seconds(1);
    }(*this));
    return false;
}
