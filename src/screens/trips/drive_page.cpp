#include "screens/trips/drive_page.h"

#include "base/text.h"
#include "engine/scene.h"
#include "rules/industry/career_perks.h"
#include "rules/menu/opening_profiles.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_drive.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/vehicles.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/outing_clock.h"
#include "screens/kit/field_ui_style.h"
#include "screens/trips/freight_cards.h"
#include "screens/trips/road_scene.h"

using namespace FreightTrade;

static constexpr float WIDTH = 456, EDGE = 12;
static constexpr double TICKS_A_SECOND = 10, STEP_SECONDS = 0.2,
                        AHEAD = 2;  // ticks that are seen before they are asked for

// The truck

TruckCondition::TruckCondition() : Column(6.f, "TruckCondition") {
    _text = &ExpeditionTheme::add_text(*this, "", 17, ExpeditionTheme::GOLD);
    _text->name = "FreightDrivingHUD";
    _bar = &add<ProgressBar>(100, "FreightDurability");
    _bar->style->thickness = 8;
}

void TruckCondition::show(const std::string& text, Int condition) {
    constexpr Int BAD = 30, WORN = 60;
    _text->set_text(text);
    _bar->set_value(static_cast<double>(condition));
    _bar->style->filled = Box::flat(condition <= BAD ? 0xcf6248 : condition <= WORN ? 0xddad53 : 0x85b479);
}

// The page

static RoadScene& add_road(DrivePage& page, const GameState& state) {
    const std::string vehicle = FreightDelivery::trip_vehicle(trip(state));
    auto& stage = page.add<Control>("FreightJourney");
    stage.touch = Touch::ignore;
    stage.down = Fit::expand();
    auto& road = stage.add<RoadScene>(Vehicles::body_of(state, vehicle), side_length(state, vehicle),
                                      trip(state)["drive"]);
    road.fill();
    return road;
}

DrivePage::DrivePage(ExplorationPanel& owner)
    : OutingPage(owner),
      _road(add_road(*this, panel.game.state)),
      _saved(_drive()["ticks"].whole()),
      _due(_road.ticks()) {
    processing = true;
    on(_road.swiped, [this](Int step) { _change_lane(step); });
    auto& rows = _road.parent_control()->add<Column>(8.f);
    rows.fill(Sides(EDGE));
    _add_facts(rows);
    auto& between = rows.add<Control>();
    between.touch = Touch::ignore;
    between.down = Fit::expand();
    _add_buttons(rows);
    _show();
    take_focus();
}

void DrivePage::_add_facts(Control& rows) {
    const GameState& state = panel.game.state;
    const std::string profession = OpeningProfiles::identity(state);
    const bool surrounded = is_surrounded(trip(state)["demand"], profession);
    auto& plate = rows.add<Panel>(FieldUiStyle::panel(10));
    plate.across = Fit::center();
    auto& facts = plate.add<Column>(6.f);
    facts.set_least_size({WIDTH - 20, 0});
    const auto tell = [&](const char* text, const char* name, Color color = ExpeditionTheme::INK) {
        ExpeditionTheme::add_text(facts, text, 15, color).name = name;
    };
    tell(surrounded ? "上下滑动换道，尽量避开小群和厚皮。" : "上下滑动换道，观察空车道通过围堵。",
         "DriveHint");
    tell("碰撞损失：僵尸4 / 小群10 / 厚皮20 / 路障25", "DriveDamage", ExpeditionTheme::MUTED);
    if (surrounded) tell("极危险围堵：耐久耗尽后下车战斗。", "FreightExtremeDriving");
    if (CareerPerks::zombie_collision_immunity(profession) > 0)
        tell("驾驶专长：撞僵尸有一半机会不损耐久，路障照常扣损。", "FreightCareerPerk");
    _condition = &facts.add<TruckCondition>();
    _feedback = &ExpeditionTheme::add_text(rows, "", 20, ExpeditionTheme::GOLD);
    _feedback->name = "FreightCollisionFeedback";
    _feedback->style->box = ExpeditionTheme::over_scene();
    _feedback->across = Fit::center();
}

void DrivePage::_add_buttons(Control& rows) {
    auto& row = rows.add<Row>(9.f);
    row.set_least_size({WIDTH, 0});
    row.across = Fit::center();
    const FieldUiStyle::ActionLook LARGE{.font = 18, .height = 54};
    const auto add = [&](const char* caption, const char* name, std::function<void()> pressed) {
        return &FieldUiStyle::add_action(row, caption, name, std::move(pressed), LARGE);
    };
    _pause = add("准备中…", "FreightJourneyPause", [this] { _toggle_pause(); });
    _lanes = {add("↑ 上车道", "FreightLaneUp", [this] { _change_lane(-1); }),
              add("↓ 下车道", "FreightLaneDown", [this] { _change_lane(1); })};
}

Value DrivePage::_drive() const { return trip(panel.game.state)["drive"]; }

// Time

void DrivePage::process(double seconds) {
    if (!_is_ready) {
        _is_ready = RoadScene::prepare();
        if (_is_ready) _show();
        return;
    }
    if (!is_at(panel.game.state, "driving")) return _road.crash_on(seconds);
    const Value drive = _drive();
    if (drive["paused"].flag()) return _road.crash_on(seconds);
    if (!Scene::get().window_has_focus()) return void(pause());
    if (panel.clock.stands_still()) return;

    const auto saved = static_cast<double>(drive["ticks"].whole());
    _due = std::min<double>(DRIVE_TICKS, std::max(_due, saved) + TICKS_A_SECOND * seconds);
    _ask_for_time(seconds);
    const double coming = panel.game.background.pending() ? std::max(saved, _asked) : saved;
    _road.show(std::clamp(_road.ticks() + TICKS_A_SECOND * seconds, saved, coming + AHEAD), seconds);
}

void DrivePage::_ask_for_time(double seconds) {
    _since_step += seconds;
    if (_since_step < STEP_SECONDS) return;
    _since_step = std::fmod(_since_step, STEP_SECONDS);
    const Int saved = _drive()["ticks"].whole();
    const Int missing = saved >= DRIVE_TICKS
                            ? 1  // an old one, which has gone on too long
                            : std::clamp<Int>(floored_loosely(_due) - saved, 0, MOST_TICKS_AT_ONCE);
    if (missing > 0 && panel.clock.run("freight_drive_tick", Dict{{"ticks", missing}}))
        _asked = static_cast<double>(saved + missing);
}

// What he does. It waits for the step that is being saved; by then he may have arrived, or have changed lanes
// just before.

void DrivePage::_toggle_pause() {
    const auto is_driving = [&state = panel.game.state] { return is_at(state, "driving"); };
    const auto tell = [page = Weak<DrivePage>(this)](const std::string&) {
        if (page) page->_show();
    };
    const Dict wish{{"paused", !_drive()["paused"].flag()}};
    if (_is_ready) panel.clock.follow({"freight_drive_pause", wish, tell, is_driving});
}

void DrivePage::_change_lane(Int step) {
    if (!_is_ready || _drive()["paused"].flag()) return;
    const auto can_steer = [&state = panel.game.state] {
        const Value drive = trip(state)["drive"];
        return is_at(state, "driving") && !drive["paused"].flag() && drive["cooldown"].whole() == 0;
    };
    panel.clock.follow({"freight_lane", Dict{{"step", step}}, nullptr, can_steer});
}

bool DrivePage::key(const KeyEvent& event) {
    using Key = KeyEvent::Key;
    if (event.key != Key::up && event.key != Key::down) return false;
    if (event.pressed && !event.repeated) _change_lane(event.key == Key::up ? -1 : 1);
    return true;
}

bool DrivePage::pause() {
    const bool runs = is_at(panel.game.state, "driving") && !_drive()["paused"].flag();
    if (!runs || panel.clock.halted()) return false;
    panel.dispatch("freight_drive_pause", Dict{{"paused", true}});
    return true;
}

// What has happened

bool DrivePage::refresh() {
    if (!is_at(panel.game.state, "driving")) return false;
    // He goes on, so what kept the drive from being saved has passed.
    if (const Int ticks = _drive()["ticks"].whole(); std::exchange(_saved, ticks) < ticks) panel.say("");
    _road.update(_drive());
    _show();
    return true;
}

void DrivePage::_show() {
    constexpr Int FEEDBACK_TICKS = 15;
    const GameState& state = panel.game.state;
    const Value drive = _drive(), &last = drive["last_collision"];
    const Int condition = data(state)["condition"].whole(), ticks = drive["ticks"].whole();
    const bool paused = drive["paused"].flag();
    const double left = static_cast<double>(std::max<Int>(0, DRIVE_TICKS - ticks)) / TICKS_A_SECOND;
    const std::string vehicle = Vehicles::name_of(state, FreightDelivery::trip_vehicle(trip(state)));
    _condition->show(format_text("%s · 耐久 %d / 100 · %.1f秒", vehicle, condition, left), condition);
    const bool was_spared = last["immune"].flag() && last["tick"].whole() >= ticks - FEEDBACK_TICKS;
    const std::string refused =
        panel.clock.halted() ? "" : panel.said();  // halted, he reads it above the page
    _feedback->set_text(!refused.empty()      ? refused
                        : paused && _is_ready ? "已停车 · 点「继续驾驶」上路"
                        : was_spared          ? "驾驶专长：未损耐久"
                                              : "");
    _feedback->set_visible(!_feedback->text().empty());
    if (paused) {
        _due = static_cast<double>(ticks);
        _road.show(_due, 0);
    }
    if (_is_ready) FieldUiStyle::button(*_pause, paused);  // the way on stands out
    _pause->set_caption(!_is_ready ? "准备中…" : paused ? "继续驾驶" : "暂停");
    _pause->set_enabled(_is_ready);
    for (Button* lane : _lanes) lane->set_enabled(_is_ready && !paused);
}

// The last collision is seen to its end.
bool DrivePage::lets_go() {
    constexpr double TAIL_SECONDS = 0.55;
    if (_has_crashed) return true;
    _has_crashed = true;
    if (active(panel.game.state)) _road.update(_drive());
    if (!_road.is_crashing()) return true;
    run([](DrivePage& page) -> Routine {
        const Holds::Hold hold = page.panel.playing.hold();  // then the panel is refreshed
        co_await ::seconds(TAIL_SECONDS);
    }(*this));
    return false;
}

void DrivePage::ended() { FreightCards::open_after(panel); }
