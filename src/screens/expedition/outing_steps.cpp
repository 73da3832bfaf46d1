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

OutingSteps::Before OutingSteps::_remember(const std::string& action) const {
    const Dict& record = _panel.outing.record;
    return {record["status"] == "combat", record["pending"].size(), record["known"],
            action == "forage" ? Survival::forage_reward(_panel.game.state) : ""};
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
    bool is_there = true;
    if (is_one_of(action, {"depart", "depart_loadout"})) co_await _set_out(argument, is_there);
    if (action == "advance") co_await _walk_on(is_there);
    const bool leads_home = is_one_of(action, {"return", "finish_place", "return_to_shop", "hunting_leave"});
    if (leads_home && _panel.outing.is_on_route()) co_await _go_home(is_there);
    if (!is_there) co_return;

    _panel.close_card();
    const Before before = _remember(action);
    const std::string refusal = _panel.perform(action, argument);
    if (!refusal.empty() && _panel.clock.halted()) _panel.clock.halt({action, argument, then}, refusal);
    _tell(action, refusal, before);
    if (then) then(refusal);
    if (!refusal.empty()) co_return;
    co_await _show(action, before);
    _finish(action, before);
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

Routine OutingSteps::_go_home(bool& arrived) {
    const FieldContext here = field_context(_panel.outing);
    co_await _panel.travel({.from = here.site, .vehicle = here.vehicle, .minutes = here.return_minutes},
                           arrived);
}

Routine OutingSteps::_walk_on(bool& arrived) {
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

void OutingSteps::_tell(const std::string& action, const std::string& refusal, const Before& before) {
    if (!refusal.empty()) return _panel.say(refusal);
    _panel.clock.reset();
    const Value& told = _panel.game.state.side_values["quick_action_message"];
    if (is_one_of(action, {"store_returned_loot", "vehicle_transfer"}))
        _panel.say(told.text().empty() ? "物资已入库。" : told.text());
    else if (action == "radar")
        _tell_of(found_place(before.known, _panel.outing.record["known"]));
    else
        _panel.say("");
}

// A place that he knows now.
void OutingSteps::_tell_of(const std::string& place) {
    _panel.discovered_place = place;
    _panel.say("找到了：" + ExplorationLocations::place(place).name);
}

Routine OutingSteps::_show(std::string action, Before before) {
    const Dict& record = _panel.outing.record;
    const bool meets_somebody = !before.was_fighting && record["status"] == "combat";
    if (action != "search_point" && !meets_somebody) co_return;
    const Holds::Hold hold = _panel.playing.hold();
    auto* page = _panel.find_below<ExplorationRouteView>("ExplorationRouteView");
    if (page) page->lock();
    if (action == "search_point") {
        const char* line = record["pending"].size() > before.finds ? "S301" : "S302";
        auto& search =
            _panel.add<ExplorationFeedback>(DialogueCopy::line(line), page ? page->chosen_mark() : nullptr);
        co_await heard(search.completed);
        search.free();
    }
    if (!meets_somebody || !_panel.on_screen()) co_return;
    auto& warning = _panel.add<ExplorationFeedback>();
    co_await heard(warning.completed);
    warning.free();
}

void OutingSteps::_finish(const std::string& action, const Before& before) {
    if (action == "forage") _show_reward(before.reward);
    if (is_one_of(action, {"search_point", "search", "hunting_search"})) _panel.finds.open();
    if (is_one_of(action, {"depart", "depart_loadout"})) _panel.look_at(ExplorationPanel::View::place);
    const Value& told = _panel.game.state.side_values["quick_action_message"];
    if (action == "return_to_shop") _panel.enter_shop(told.text().empty() ? "已返回店铺。" : told.text());
}

void OutingSteps::_show_reward(const std::string& kind) {
    auto& card = _panel.add<ForageRewardPopup>(kind, 1);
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
