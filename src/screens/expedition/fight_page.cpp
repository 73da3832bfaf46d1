#include "screens/expedition/fight_page.h"

#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/found_things.h"
#include "screens/expedition/outing_clock.h"

FightPage::FightPage(ExplorationPanel& owner)
    : OutingPage(owner), _page(add<CombatPage>(panel.outing.current_place(), _host(), _fight())) {
    processing = true;
    _page.down = Fit::expand();
    refresh();
}

CombatPage::Fight FightPage::_fight() const {
    const Exploration& outing = panel.outing;
    return std::make_shared<ShownFight>(panel.game.state, outing.bag_grid(), outing.record["battle"]);
}

CombatHost FightPage::_host() {
    auto act = [this](const std::string& action, const Value& argument, const CombatHost::Answer& answer) {
        panel.dispatch(action, argument, [page = Weak<FightPage>(this), answer](const std::string& refusal) {
            if (page) page->refresh();  // the answer may be seen on it
            answer(refusal);
        });
    };
    return {.act = act, .retreat = [this] { panel.request("retreat", {}, _fight()->rules.retreat_hint()); }};
}

void FightPage::process(double seconds) {
    constexpr double TICK = 0.1;
    _since_tick += seconds;
    if (_since_tick < TICK) return;
    _since_tick = std::fmod(_since_tick, TICK);
    const Dict& outing = panel.outing.record;
    if (outing["status"] != "combat" || outing["battle"]["paused"].flag()) return;
    panel.clock.run("tick",
                    std::clamp<Int>(panel.game.state.inventories["shop"].get("combat_speed", 1), 1, 3));
}

bool FightPage::refresh() {
    if (panel.outing.record["battle"]["preparation"].flag()) return false;
    _page.stamina = panel.game.cycle.survival().stamina;
    _page.refresh(_fight());
    return true;
}

bool FightPage::pause() {
    if (panel.outing.record["battle"]["paused"].flag() || panel.clock.halted()) return false;
    panel.dispatch("pause", true);
    return true;
}

// The player is seen to fall before he reads what it has cost him.
bool FightPage::lets_go() {
    if (_has_fallen || panel.outing.record["result"]["outcome"] != "defeated" || panel.outing.active())
        return true;
    _has_fallen = true;
    run([](FightPage& page) -> Routine {
        const Holds::Hold hold = page.panel.playing.hold();  // then the panel is refreshed
        page._page.show_defeat();
        co_await seconds(1);
    }(*this));
    return false;
}

void FightPage::ended() {
    if (!panel.outing.is_on_route()) return;
    panel.later([&finds = panel.finds] {
        finds.open_if_new();
        finds.tell("打赢了。把留下的东西收进背包吧。");
    });
}
