#include "screens/expedition/outing_steps.h"

#include <algorithm>

#include "base/text.h"
#include "rules/day/explore_action.h"
#include "rules/day/explore_tables.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_regions.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/expedition/survival.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trips/field_context.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_feedback.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/exploration_scenery.h"
#include "screens/expedition/exploration_walk.h"
#include "screens/expedition/forage_reward_popup.h"
#include "screens/expedition/found_things.h"
#include "screens/expedition/outing_clock.h"
#include "screens/kit/exploration_confirmation.h"

static constexpr const char* QUESTION = "OutingQuestion";

OutingSteps::OutingSteps(ExplorationPanel& panel) : Node("OutingSteps"), _panel(panel) {}

// What the player is shown afterwards depends on how it was before.
struct OutingSteps::Before {
    bool was_fighting;
    Int finds;
    Value known;         // places
    std::string reward;  // of a search about the shop, which depends on the minute
};

OutingSteps::Before OutingSteps::_remember() const {
    const Dict& record = _panel.outing.record;
    return {record["status"] == "combat", record["pending"].size(), record["known"],
            Survival::forage_reward(_panel.game.state)};
}

// What is to be seen of a step: the way before it, what he then reads and watches, and where he finds
// himself. Of a step that isn't listed he sees what his page shows.
struct OutingSteps::Step {
    std::string_view name;
    Routine (OutingSteps::*way)(Value argument, bool& arrived) = nullptr;
    void (OutingSteps::*news)(const Before& before) = nullptr;
    Routine (OutingSteps::*scene)(Before before) = nullptr;
    void (OutingSteps::*result)(const Before& before) = nullptr;
};

using Steps = OutingSteps;
const Steps::Step Steps::STEPS[] = {
    {.name = "depart", .way = &Steps::_set_out, .result = &Steps::_look_around},
    {.name = "depart_loadout", .way = &Steps::_set_out, .result = &Steps::_look_around},
    {.name = "advance", .way = &Steps::_walk_on},
    {.name = "return", .way = &Steps::_go_home},
    {.name = "finish_place", .way = &Steps::_go_home},
    {.name = "hunting_leave", .way = &Steps::_go_home},
    {.name = "return_to_shop", .way = &Steps::_go_home, .result = &Steps::_enter_shop},
    {.name = "search_point", .scene = &Steps::_rummage, .result = &Steps::_show_finds},
    {.name = "search", .result = &Steps::_show_finds},
    {.name = "hunting_search", .result = &Steps::_show_finds},
    {.name = "forage", .result = &Steps::_show_reward},
    {.name = "radar", .news = &Steps::_tell_of_place},
    {.name = "store_returned_loot", .news = &Steps::_tell_of_goods},
    {.name = "vehicle_transfer", .news = &Steps::_tell_of_goods},
};

Steps::Step Steps::_step(const std::string& action) {
    const auto found = std::ranges::find(STEPS, action, &Step::name);
    return found == std::end(STEPS) ? Step{} : *found;
}

// A tick that is just being saved comes first. False: it has ended the fight for which this was meant.
bool OutingSteps::_catch_up() {
    const DayCycle& cycle = _panel.game.cycle;
    const bool was_fighting = is_fighting(cycle);
    _panel.clock.finish();
    return !was_fighting || is_fighting(cycle);
}

void OutingSteps::dispatch(const std::string& action, const Value& argument, Answer then) {
    if (_panel.is_playing() || _reward || !_catch_up()) return;
    run(_carry_out(action, argument, std::move(then)));
}

Routine OutingSteps::_carry_out(std::string action, Value argument, Answer then) {
    const Step step = _step(action);
    bool is_there = true;
    if (step.way) co_await (this->*step.way)(argument, is_there);
    if (!is_there) co_return;

    _panel.close_card();
    const Before before = _remember();
    const std::string refusal = _panel.game.act(action, argument);
    if (!refusal.empty() && _panel.clock.halted()) _panel.clock.halt({action, argument, then}, refusal);
    _panel.say(refusal);
    if (refusal.empty()) {
        _panel.clock.reset();
        if (step.news) (this->*step.news)(before);
    }
    if (then) then(refusal);
    if (!refusal.empty()) co_return;
    co_await _show(step, before);
    if (step.result) (this->*step.result)(before);
}

// The way

// Its picture is read while he is still walking.
static void fetch_room(const std::string& place, Int stage) {
    if (!ExplorationStages::supported(place)) return;
    ExplorationScenery::prepare(ExplorationRegions::room(place, stage - 1));
}

Routine OutingSteps::_set_out(Value trip, bool& arrived) {
    arrived = false;
    const std::string place = trip["place"], vehicle = trip.get("vehicle", "walk");
    const Exploration& outing = _panel.outing;
    const Int bag = trip.get("bag", _panel.bag_uid);
    const std::string refusal =
        outing.record["status"] == "combat"
            ? "请先结束战斗。"
            : outing.departure_error(bag, _panel.game.cycle.phase, place, trip["insured"].flag(), vehicle);
    if (!refusal.empty()) {
        _panel.say(refusal);
        co_return;
    }
    const Dict quote = outing.departure_trip(bag, place, vehicle);
    fetch_room(place, ExplorationStages::journal(outing, place).get("stage", 1));
    co_await _panel.travel({.from = field_context(outing).site,
                            .to = place,
                            .vehicle = vehicle,
                            .minutes = quote["travel"].whole(),
                            .stamina = quote["stamina"].whole()},
                           arrived);
}

Routine OutingSteps::_go_home(Value, bool& arrived) {
    if (!_panel.outing.is_on_route()) co_return;
    const FieldContext here = field_context(_panel.outing);
    co_await _panel.travel({.from = here.site, .vehicle = here.vehicle, .minutes = here.return_minutes},
                           arrived);
}

Routine OutingSteps::_walk_on(Value, bool& arrived) {
    auto* page = _panel.find_below<ExplorationRouteView>("ExplorationRouteView");
    if (!page) co_return;
    arrived = false;
    fetch_room(_panel.outing.current_place(), ExplorationStages::stage(_panel.outing) + 1);
    const SaveSnapshot before = _panel.game.cycle.snapshot();
    const Holds::Hold hold = _panel.playing.hold();
    auto& walk = _panel.add<ExplorationWalk>(*page);
    const bool was_whole = co_await heard(walk.completed);
    walk.free();
    if (!was_whole || !_panel.on_screen()) co_return;
    arrived = _panel.game.cycle.snapshot() == before;
    if (!arrived) _panel.say("探索状态已变化，请重新选择路线。");
}

// What came of it

static std::string found_place(const Value& before, const Value& now) {
    for (const Value& place : now.list())
        if (std::ranges::find(before.list(), place) == before.list().end()) return place;
    return "";
}

void OutingSteps::_tell_of_goods(const Before&) {
    const std::string& told = _panel.game.state.side_values["quick_action_message"];
    _panel.say(told.empty() ? "物资已入库。" : told);
}

void OutingSteps::_tell_of_place(const Before& before) {
    const std::string place = found_place(before.known, _panel.outing.record["known"]);
    _panel.discovered_place = place;
    _panel.say("找到了：" + ExplorationLocations::place(place).name);
}

Routine OutingSteps::_rummage(Before before) {
    auto* page = _panel.find_below<ExplorationRouteView>("ExplorationRouteView");
    const char* line = _panel.outing.record["pending"].size() > before.finds ? "S301" : "S302";
    auto& search =
        _panel.add<ExplorationFeedback>(DialogueCopy::line(line), page ? page->chosen_mark() : nullptr);
    co_await heard(search.completed);
    search.free();
}

Routine OutingSteps::_show(const Step& step, Before before) {
    const bool meets_somebody = !before.was_fighting && _panel.outing.record["status"] == "combat";
    if (!step.scene && !meets_somebody) co_return;
    const Holds::Hold hold = _panel.playing.hold();
    if (auto* page = _panel.find_below<ExplorationRouteView>("ExplorationRouteView")) page->lock();
    if (step.scene) co_await (this->*step.scene)(before);
    if (!meets_somebody || !_panel.on_screen()) co_return;
    auto& warning = _panel.add<ExplorationFeedback>();
    co_await heard(warning.completed);
    warning.free();
}

void OutingSteps::_look_around(const Before&) {
    if (!_panel.outing.active()) return _panel.leave_door();  // too tired to stay, he got away at once
    _panel.look_at(ExplorationPanel::View::place);
}
void OutingSteps::_show_finds(const Before&) { _panel.finds.open(); }

void OutingSteps::_enter_shop(const Before&) {
    const std::string& told = _panel.game.state.side_values["quick_action_message"];
    _panel.enter_shop(told.empty() ? "已返回店铺。" : told);
}

void OutingSteps::_show_reward(const Before& before) {
    auto& card = _panel.add<ForageRewardPopup>(before.reward, 1);
    _reward = card;
    on(card.dismissed, [this, &card] {
        card.free();
        if (auto* again = _panel.find_below<Control>("NearbyForage")) again->take_focus();
    });
}

// Questions

bool OutingSteps::is_asking() const { return _panel.find(QUESTION) != nullptr; }

void OutingSteps::request(const std::string& question, std::function<void()> accepted,
                          const std::string& title) {
    if (is_asking() || _panel.is_playing() || !_catch_up()) return;
    auto now = [this] {
        const GameState& state = _panel.game.state;
        return List{_panel.outing.record, state.day, state.minute, _panel.game.cycle.survival().stamina};
    };
    ExplorationConfirmation::ask(_panel, {.name = QUESTION, .title = title, .text = question},
                                 [this, now, before = now(), accepted = std::move(accepted)] {
                                     if (now() == before) return accepted();
                                     _panel.say("探索状态已变化，请重新查看后确认。");
                                 });
}
