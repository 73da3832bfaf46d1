/*
 * Joins a Play and its view to a ledger that says whether a cast may begin and which fish it
 * brings. Holding the reel leads through _press to Play, whose cast signal draws the fish and
 * hooks it. A beaten fish goes to the ledger and onto the result panel, while a lost one only
 * leaves a message. While the pages lie over the water, the play rests and isn't shown anew.
 */
#include "screens/fishing/practice_lake.h"

#include <algorithm>

#include "engine/containers.h"
#include "rules/fishing/fight_rules.h"
#include "rules/fishing/fishing_station.h"
#include "rules/fishing/tackle_stats.h"
#include "screens/fishing/fishing_notes.h"
#include "screens/fishing/play_view.h"
#include "screens/fishing/practice_pages.h"
#include "screens/fishing/reel_button.h"
#include "screens/fishing/result_panel.h"
#include "screens/fishing/rod.h"

static constexpr int LAYER = 160;

PracticeLake::PracticeLake(Random chance)
    : Layer(LAYER, "PracticeLake"),
      _chance(chance),
      _view(add<Center>().add<PlayView>(_play, FishingStation::PLACE_ID)),
      _pages(add<PracticePages>(_ledger)) {
    fill();
    _view.parent_control()->fill();
    _view.reel.tooltip = "";  // it costs no strength here
    on_later(_view.backpack.pressed, [this] { _pages.show(PracticePages::Page::catches); });
    on(_view.reel.held_down, [this] { _press(); });
    on(_play.cast, [this] { _cast(); });
    on(_play.beaten, [this] { _land(); });
    on(_play.lost, [this] { _view.notes.say("鱼挣脱了，重新抛竿"); });
    on_later(_pages.closed, [this] { _come_back(); });
    _view.scene.take_rod(std::string(_ledger.rod().id));
    _show();
    processing = true;
}

PracticeLake::~PracticeLake() = default;

void PracticeLake::process(double seconds) {
    _view.advance(seconds, _pages.on_screen());
    if (!_view.rests()) _show();
}

void PracticeLake::_show() { _view.show(_ledger.data["next_id"].whole()); }

void PracticeLake::_press() {
    if (_play.can_cast()) {
        const std::string refusal = _ledger.cast_error();
        // Said even when it is empty, so that an earlier message doesn't stay.
        _view.notes.say(refusal);
        if (!refusal.empty()) return _view.reel.forget_press();
        _view.scene.hook({});
    }
    // Reached as well when he can't cast: during a fight this is what holds the fish, and
    // otherwise Play notes the time of the tap.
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
    // Without a place for the skill Play never begins it, and pull answers false.
    _play.hook(TackleStats::apply_fight(fight, tackle), window, std::nullopt);
}

void PracticeLake::_land() {
    _ledger.land(_caught);
    const bool is_best = _ledger.data["pending"]["personal_best"].flag();
    _view.result.show(_caught, is_best ? "刷新体重纪录！" : "");
    _view.notes.say("打开背包，把鱼收好或放生。");
}

void PracticeLake::_come_back() {
    // He may have equipped another rod on the pages.
    _view.scene.take_rod(std::string(_ledger.rod().id));
    _view.notes.say("");
}
