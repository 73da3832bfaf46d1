#include "screens/fishing/practice_lake.h"

#include <algorithm>

#include "engine/containers.h"
#include "engine/label.h"
#include "rules/fishing/fight_rules.h"
#include "rules/fishing/fishing_station.h"
#include "rules/fishing/tackle_stats.h"
#include "screens/fishing/fish_expression.h"
#include "screens/fishing/fishing_notes.h"
#include "screens/fishing/practice_pages.h"
#include "screens/fishing/reel_button.h"
#include "screens/fishing/refined_hud.h"
#include "screens/fishing/result_panel.h"
#include "screens/fishing/rod.h"
#include "screens/kit/field_ui_style.h"

static constexpr int LAYER = 160;

PracticeLake::PracticeLake(Random chance)
    : Layer(LAYER, "PracticeLake"),
      _chance(chance),
      _canvas(add<Center>().add<Control>("FishingCanvas")),
      _view{_canvas.add<FishingMain>(FishingStation::PLACE_ID),
            _canvas.add<RefinedHud>(),
            _canvas.add<FishExpression>(),
            _canvas.add<FishingNotes>(FishingStation::PLACE_ID),
            _canvas.add<ResultPanel>(),
            _canvas.add<RefinedReelButton>()},
      _pages(add<PracticePages>(_ledger)) {
    fill();
    _canvas.parent_control()->fill();
    _canvas.set_least_size({480, 860});
    _view.scene.place({0, 0, 480, 860});
    _view.reel.place({174, 670, 120, 120});
    // It costs no strength here.
    _view.notes.find_below<Label>("FishingAngler")->parent_control()->set_visible(false);
    _view.reel.tooltip = "";
    auto& backpack = _canvas.add<TouchActionButton>("背包", "FishingBackpack");
    FieldUiStyle::action(backpack, {.font = 17, .height = 48});
    backpack.place({12, 802, 456, 48});
    on_later(backpack.pressed, [this] { _pages.show(PracticePages::Page::catches); });
    _backpack = &backpack;

    on(_view.reel.held_down, [this] { _press(); });
    on(_view.reel.let_go, [this](bool lifted) { lifted ? _play.release() : _play.forget_press(); });
    on(_play.cast, [this] { _cast(); });
    on(_play.beaten, [this] { _land(); });
    on(_play.lost, [this] { _view.notes.say("离开控制区过久，鱼挣脱了"); });
    on_later(_pages.closed, [this] { _come_back(); });
    _view.scene.take_rod(std::string(_ledger.rod().id));
    _view.show(_play);
    processing = true;
}

PracticeLake::~PracticeLake() = default;

void PracticeLake::process(double seconds) {
    if (!on_screen() || _pages.on_screen()) return;
    _view.notes.advance(seconds);
    _play.advance(seconds);
    if (CaughtFish* fish = _view.scene.fish()) fish->advance(seconds);
    _view.scene.rod().drive_reel(_play.reel_speed(), seconds);
    _view.show(_play);
    const Play::Phase phase = _play.phase();
    _backpack->set_visible(phase == Play::Phase::ready || phase == Play::Phase::done ||
                           phase == Play::Phase::failed);
}

void PracticeLake::_press() {
    if (_play.can_cast()) {
        const std::string refusal = _ledger.cast_error();
        _view.notes.say(refusal);
        if (!refusal.empty()) return _view.reel.forget_press();
        _view.scene.hook({});
    }
    _play.press();
}

// What is spent by this very cast still counts for its fish.
void PracticeLake::_cast() {
    const double window = _ledger.window_size();
    const std::vector<std::string> tackle = _ledger.active_tackle();
    const bool with_sinker = std::ranges::find(tackle, "sinker") != tackle.end();
    _caught = _ledger.begin_cast(_chance);
    _view.scene.hook(_caught);
    const Dict fight = FightRules::profile(_caught, FishStats::species(_caught["id"]), with_sinker);
    _play.hook(TackleStats::apply_fight(fight, tackle), window, std::nullopt);
}

void PracticeLake::_land() {
    _ledger.land(_caught);
    const bool is_best = _ledger.data["pending"]["personal_best"].flag();
    _view.result.show(_caught, is_best ? "刷新体重纪录！" : "");
    _view.notes.say("打开背包，把鱼收好或放生。");
}

void PracticeLake::_come_back() {
    _view.scene.take_rod(std::string(_ledger.rod().id));
    _view.notes.say("");
}
