#include "screens/expedition/place_page.h"

#include <algorithm>

#include "base/text.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/old_street.h"
#include "rules/expedition/survival.h"
#include "rules/fishing/fishing_inventory.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/exploration_scenery.h"
#include "screens/expedition/field_pack.h"
#include "screens/expedition/found_things.h"

static constexpr const char* EXHAUSTED = "体力已耗尽。可在背包或大地图食用随身口粮，也可回家休息。";
static constexpr const char* SEARCHED_OUT = "这里已经被搜刮得差不多了。";

PlacePage::PlacePage(ExplorationPanel& owner)
    : OutingPage(owner),
      _outing(panel.outing),
      _has_rooms(ExplorationStages::current(_outing)),
      _area(_outing.area_info()),
      _shown(_signature()),
      _view(add<ExplorationRouteView>(_room())) {
    _view.down = Fit::expand();
    on(_view.search, [this](const Value& point) {
        point["searched"].flag() ? panel.finds.open() : panel.dispatch("search_point", point["id"]);
    });
    on(_view.hint_dismissed, [this] { panel.read_hint = panel.place_key(); });
    panel.add_status_button(_view.header_tools());
    _add_foot();
    if (_has_rooms) _add_other_rooms();
    _add_notes();
}

// What he found and left lies before him once, by itself.
void PlacePage::entered() {
    later([this] { panel.finds.open_if_new(); });
}

void PlacePage::go_home() { panel.look_at(ExplorationPanel::View::way_home); }

// What moves between the ground and the bag isn't seen here.
bool PlacePage::refresh() { return panel.finds.is_open() && _signature() == _shown; }

Value PlacePage::_signature() const {
    const Survival& player = panel.game.cycle.survival();
    return List{panel.game.state.minute, player.stamina, player.health, panel.place_key()};
}

ExplorationRouteView::Room PlacePage::_room() const {
    const std::string& place = ExplorationLocations::place(_outing.current_place()).name;
    const GameState& state = panel.game.state;
    const std::string node =
        _outing.record["path"].size() == 2 ? _outing.current_place() : _outing.current_node();
    return {.place = !place.empty()                 ? place
                     : _area["name"].text().empty() ? "探索"
                                                    : _area["name"].text(),
            .area = _area,
            .points = _outing.search_points(),
            .picture = _area["scene"].text().empty() ? ExplorationScenery::texture(node) : Picture(),
            .clock = state.time_text(),
            .hint = _hint(),
            .health = _outing.player_health(),
            .stamina = panel.game.cycle.survival().stamina,
            .progress = _outing.progress_of(_outing.current_place()),
            .returns_at = state.minute + _outing.return_minutes(),
            .refusal = [this](const Value& point) { return _search_refusal(point); }};
}

// Read once, it stays away until he stands somewhere else.
std::string PlacePage::_hint() const {
    if (panel.read_hint == panel.place_key()) return "";
    const bool is_old = _outing.record["rules_version"] != 1;
    if (is_old && _outing.progress_of(_outing.current_place()) >= 100) return SEARCHED_OUT;
    const std::string of_room = _area.get("hint", "似乎没多少人来过。");
    if (!_has_rooms) return of_room;
    if (ExplorationStages::all_searched(_outing)) return "全部区域已搜完，取回剩余物资后回家即可完成。";
    const std::vector<Int> unfinished = ExplorationStages::unfinished_rooms(_outing);
    if (ExplorationStages::searched(_outing) && !unfinished.empty())
        return "其他区域仍有未搜或未取物资，可点「区域」选择编号返回。";
    const bool is_last =
        ExplorationStages::stage(_outing) == ExplorationStages::count(_outing.current_place());
    return is_last ? "搜完并处理剩余物资后，回家完成探索。" : of_room;
}

std::string PlacePage::_search_refusal(const Value& point) const {
    const Int stamina = panel.game.cycle.survival().stamina;
    if (stamina <= 0) return EXHAUSTED;
    if (stamina < point.get("cost_stamina", 5)) return "体力不足，可食用随身口粮，或回家休息。";
    return _outing.has_time_for(point.get("cost_minutes", 15)) ? "" : "时间不够，该返程了。";
}

// The foot

void PlacePage::_add_foot() {
    const bool is_exhausted = panel.game.cycle.survival().stamina <= 0;
    auto& home = _view.add_action("回家", "RouteReturn", [this] { panel.close(); });
    if (is_exhausted) home.tooltip = "体力耗尽仍可回家，不消耗额外体力。";
    _view.add_action("地图", "RouteWorldMap", [this] { panel.look_at(ExplorationPanel::View::map); });
    _add_advance();
    _view.add_action("背包", "RouteBackpack", [this] { panel.pack.open(); });
}

ExplorationStages::Way PlacePage::_way_on() const {
    if (_has_rooms) return ExplorationStages::way_to(_outing, ExplorationStages::stage(_outing) + 1);
    return {OldStreet::STEP_MINUTES, OldStreet::STEP_STAMINA};
}

void PlacePage::_add_advance() {
    const ExplorationStages::Way way = _way_on();
    const Int stamina = panel.game.cycle.survival().stamina;
    const List ways = _outing.choices();
    const bool is_exhausted = stamina <= 0, is_weak = stamina < way.stamina;
    const char* const REST = "补给或回家休息";
    if (ways.empty()) {
        if (_has_rooms)
            _view.add_advance("已到尽头", "搜完后回家完成", "这里是最后一段。", nullptr);
        else
            _view.add_advance(is_exhausted ? "体力耗尽" : "路线结束",
                              is_exhausted ? REST : "可回家或打开地图", "前面没有路了。", nullptr);
        return;
    }
    const bool is_late = !_outing.has_time_for(way.minutes + way.farther);
    const std::string refusal = is_weak   ? "体力不足，可食用随身口粮，或回家休息。"
                                : is_late ? "时间不足，请先回家休息。"
                                          : "";
    const std::string detail = is_exhausted ? REST
                               : is_late && !is_weak
                                   ? "该返程了"
                                   : format_text("%d分钟 · %d体力", way.minutes, way.stamina);
    _view.add_advance(is_exhausted ? "体力耗尽"
                      : is_weak    ? "体力不足"
                      : is_late    ? "时间不足"
                                   : "深入 →",
                      detail, refusal,
                      [this, ways] { ways.size() > 1 ? _choose_way(ways) : _go_on(ways[0]["id"]); });
}

void PlacePage::_go_on(const std::string& way) {
    auto go = [&panel = panel, way] { panel.dispatch("advance", way); };  // this page may be gone by then
    if (panel.outing.units_on_ground() == 0) return go();
    panel.ask(_has_rooms ? "当前还有未收物资，离开后会保留，可通过「区域」中的编号回来领取。确认继续？"
                         : "当前还有未收物资。继续将留下它们，不能回来领取。确认离开？",
              go);
}

// On the old street it forked.
void PlacePage::_choose_way(const List& ways) {
    Column& choice = _view.open_selection();
    const bool is_done = _outing.progress_of(_outing.current_place()) >= 100;
    for (const Value& way : ways.list())
        LocationCard::action(choice, way["name"].text() + " →", "", [this, way] {
            _go_on(way["id"]);
        }).set_enabled(!is_done, SEARCHED_OUT);
    LocationCard::action(choice, "×", "RouteChoiceClose", [this] { _view.close_selection(); });
}

// Other rooms in which there is something left to do.
void PlacePage::_add_other_rooms() {
    const Int here = ExplorationStages::stage(_outing), stamina = panel.game.cycle.survival().stamina;
    const Value rooms = ExplorationStages::journal(_outing, _outing.current_place())["rooms"];
    for (Int room : ExplorationStages::unfinished_rooms(_outing)) {
        const auto [unsearched, units] = ExplorationStages::room_status(rooms[std::to_string(room)]);
        if (room == here || (unsearched == 0 && units == 0)) continue;
        const ExplorationStages::Way way = ExplorationStages::way_to(_outing, room);
        std::string told = format_text("第%d段 · 未搜%d处 · 待取%d件\n%d分钟 / %d体力", room, unsearched,
                                       units, way.minutes, way.stamina);
        std::string refusal;
        if (stamina < way.stamina)
            refusal = "体力不足，请先补给或回家";
        else if (!_outing.has_time_for(way.minutes + way.farther))
            refusal = "时间不足，请先回家";
        auto& button =
            _view.add_area(room, format_text("%d分钟\n未搜%d 待取%d", way.minutes, unsearched, units),
                           [this, room] { panel.dispatch("revisit_area", room); });
        button.tooltip = told;
        button.set_enabled(refusal.empty(), told + "\n" + refusal);
    }
}

void PlacePage::_add_notes() {
    if (const Int units = panel.outing.units_on_ground(); units > 0)
        _view.add_decision(format_text("待取%d件", units), "GroundFinds", [this] { panel.finds.open(); })
            .across = Fit();
    if (panel.game.cycle.survival().stamina <= 0) _view.add_note(EXHAUSTED, "ExhaustedHomeHint");
    if (_has_rooms && ExplorationStages::all_searched(_outing) &&
        !ExplorationStages::unfinished_rooms(_outing).empty())
        _view.add_decision("放弃余物并完成探索", "FinishExploration", [this] {
            const std::string fish = FishingInventory::left_behind(panel.game.cycle);
            panel.request(
                "finish_place", true,
                (fish.empty() ? "" : fish + "\n\n") +
                    "将放弃该地点所有已到达区域的剩余物资并结束探索，之后无法再进入。确认完成并回家？");
        });
    if (!panel.said().empty()) _view.add_note(panel.said(), "RouteActionNotice");
}
