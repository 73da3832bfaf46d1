#include "screens/expedition/fight_page.h"

#include "rules/day/explore_tables.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/trips/field_context.h"
#include "screens/combat/outfit.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/found_things.h"

const FightPage::Ground FightPage::PLACE{
    .place = [](const ExplorationPanel& panel) { return panel.outing.current_place(); },
    .title = nullptr,
    .battle = [](const ExplorationPanel& panel) -> Value { return panel.outing.record["battle"]; },
    .step = [](const std::string& action, const Value& argument) -> OutingStep {
        return {action, argument, nullptr};
    },
    .is_lost =
        [](const ExplorationPanel& panel) {
            return panel.outing.record["result"]["outcome"] == "defeated" && !panel.outing.active();
        }};

FightPage::FightPage(ExplorationPanel& owner, const Ground& ground)
    : OutingPage(owner),
      _ground(ground),
      _page(add<CombatPage>(CombatPage::Site{ground.place(panel), ground.title}, _host(), _fight())) {
    processing = true;
    _page.down = Fit::expand();
    FightPage::refresh();
}

CombatPage::Fight FightPage::_fight() const {
    const GameState& state = panel.game.state;
    const Int bag = field_context(panel.outing).bag;
    return std::make_shared<ShownFight>(state, state.inner_id(bag), _ground.battle(panel));
}

CombatHost FightPage::_host() {
    auto act = [this](const std::string& action, const Value& argument, const CombatHost::Answer& answer) {
        if (panel.is_playing()) return;
        OutingStep step = _ground.step(action, argument);
        step.then = [page = Weak<FightPage>(this), answer](const std::string& refusal) {
            if (page) page->refresh();  // the answer may be seen on it
            answer(refusal);
        };
        step.still_counts = [&cycle = panel.game.cycle] { return is_fighting(cycle); };
        if (panel.clock.is_followed()) panel.clock.finish();  // nothing that he decides falls away
        panel.clock.follow(std::move(step));
    };
    auto retreat = [this] {
        const OutingStep step = _ground.step("retreat", {});
        panel.request(step.action, step.argument, _fight()->rules.retreat_hint());
    };
    return {.act = act, .retreat = retreat};
}

void FightPage::process(double seconds) {
    constexpr double TICK = 0.1;
    _since_tick += seconds;
    if (_since_tick < TICK) return;
    _since_tick = std::fmod(_since_tick, TICK);
    const Value battle = _ground.battle(panel);
    if (battle["status"] != "fighting" || battle["paused"].flag()) return;
    const Int speed = std::clamp<Int>(panel.game.state.inventories["shop"].get("combat_speed", 1), 1, 3);
    const OutingStep step = _ground.step("tick", speed);
    panel.clock.run(step.action, step.argument);
}

bool FightPage::refresh() {
    if (_ground.battle(panel)["preparation"].flag()) return false;
    _page.stamina = panel.game.cycle.survival().stamina;
    _page.refresh(_fight());
    return true;
}

bool FightPage::pause() {
    if (_ground.battle(panel)["paused"].flag() || panel.clock.halted()) return false;
    const OutingStep step = _ground.step("pause", true);
    panel.dispatch(step.action, step.argument);
    return true;
}

// The player is seen to fall before he reads what it has cost him.
bool FightPage::lets_go() {
    if (_has_fallen || !_ground.is_lost(panel)) return true;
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
    if (panel.outing.units_on_ground() == 0) return panel.say("打赢了。" + Outfit::broken(panel.game.state));
    panel.later([&panel = panel] {
        panel.finds.open_if_new();
        panel.finds.tell("打赢了。把留下的东西收进背包吧。" + Outfit::broken(panel.game.state));
    });
}
