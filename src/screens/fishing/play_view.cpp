/*
 * Lays out the fishing canvas, passes what the thumb does on to Play, and shows what has become of
 * it. In each frame advance moves the play on first and then what follows from it: the rod's reel,
 * the rings and the prompt. After that, show reads the phase and the moment and sets the picture,
 * the bars, the button and the hints by them. The start of a hold isn't connected here; the owner
 * listens for it and calls press.
 */
#include "screens/fishing/play_view.h"

#include "engine/scene.h"
#include "screens/fishing/direction_prompt.h"
#include "screens/fishing/fish_expression.h"
#include "screens/fishing/lake_background.h"
#include "screens/fishing/play.h"
#include "screens/fishing/reel_button.h"
#include "screens/fishing/refined_hud.h"
#include "screens/fishing/result_panel.h"
#include "screens/fishing/rod.h"
#include "screens/kit/field_ui_style.h"

using Phase = Play::Phase;

PlayView::PlayView(Play& play, const std::string& place)
    : Control("FishingCanvas"),
      scene(add<FishingMain>(place)),
      hud(add<RefinedHud>()),
      expression(add<FishExpression>()),
      notes(add<FishingNotes>(place)),
      prompt(add<DirectionPrompt>()),
      result(add<ResultPanel>()),
      reel(add<RefinedReelButton>()),
      backpack(add<TouchActionButton>("背包", "FishingBackpack")),
      _play(play) {
    set_least_size({480, 860});
    scene.place({0, 0, 480, 860});
    reel.place({174, 670, 120, 120});
    prompt.place({60, 450, 360, 160});
    FieldUiStyle::action(backpack, {.font = 17, .height = 48});
    backpack.place({12, 802, 456, 48});
    on(reel.let_go, [this](bool lifted) {
        // The reel goes back to its middle however the hold ended, but only a lifted thumb can
        // cast.
        reel.follow({});
        lifted ? _play.release() : _play.forget_press();
    });
    // A pull that Play has no use for is answered with a zero Point, which keeps the reel in its
    // middle.
    on(reel.pulled, [this](Point by) { reel.follow(_play.pull(by) ? by : Point()); });
    on(_play.landed, [this] { _has_landed = true; });
}

void PlayView::notice(Notice notice) {
    if (notice == Notice::focus_lost || notice == Notice::to_background) _forget_press();
    Control::notice(notice);
}

void PlayView::_forget_press() {
    reel.forget_press();
    _play.forget_press();
}

void PlayView::advance(double seconds, bool is_covered) {
    const bool rests = is_covered || !on_screen() || !Scene::get().window_has_focus() ||
                       !Scene::get().is_reached(reel, reel.window_rect().center());
    // Only on the way into the rest, so the hold is dropped once; a fight then waits unheld until
    // time runs again.
    if (rests && !_rests) _forget_press();
    _rests = rests;
    if (rests) return;
    _hint_seconds = std::max(0.0, _hint_seconds - seconds);
    notes.advance(seconds);
    _play.advance(seconds);
    if (CaughtFish* fish = scene.fish()) fish->advance(seconds);
    scene.rod().drive_reel(_play.reel_speed(), seconds);
    _spread_rings(seconds);
    prompt.show(_play.skill(), seconds);
}

// Where the float falls, and as long as a fish pulls at it.
void PlayView::_spread_rings(double seconds) {
    constexpr double EVERY = 0.65;
    const FishingMain::Moment moment = _play.moment();
    // True only in the frame that passes SPLASH, as _shown_at still holds the moment of the frame
    // before.
    const bool falls = moment.at >= CastTimeline::SPLASH && _shown_at < CastTimeline::SPLASH &&
                       _play.phase() == Phase::casting;
    const bool pulls = moment.at > CastTimeline::BITE && moment.at < 7.3;
    const bool is_out = moment.at >= CastTimeline::SURFACES;
    _since_ring += seconds;
    _shown_at = moment.at;
    // The fall makes its ring at once, while pulling makes one every 0.65 s at most. _since_ring
    // also counts while nothing pulls, so after a long quiet the first pull shows immediately.
    if (!falls && (!pulls || _since_ring < EVERY)) return;
    _since_ring = 0;
    scene.background().splash(falls    ? CastTimeline::LANDING
                              : is_out ? CastTimeline::STRUGGLE
                                       : scene.line_end());
}

void PlayView::show(Int next_cast) {
    const FishingMain::Moment moment = _play.moment();
    const Phase phase = _play.phase();
    scene.apply_pose(moment);
    scene.can_be_touched = phase == Phase::done;
    if (const Fight* fight = _play.fight()) {
        hud.show_fight(*fight);
        expression.show(fight->mood(), scene.line_end());
    } else {
        phase == Phase::charging ? hud.show_charge(_play.charge()) : hud.show_nothing();
        expression.hide();
    }
    notes.show_cue(_play.bite_cue(), _play.fight() ? _play.fight()->danger() : 0);
    reel.set_away(phase == Phase::casting || phase == Phase::landing);
    reel.show_use(_play.is_held());
    reel.show_charge(phase == Phase::charging ? _play.charge() : -1);
    reel.turn(0.65 * scene.rod().reel_angle);
    result.slide(phase == Phase::landing || phase == Phase::done ? moment.at : 0);
    backpack.set_visible(_play.is_idle());
    // A next_cast of 6 still brings hints, and 7 brings none.
    notes.hint(next_cast <= BEGINNERS_CASTS ? _hint() : FishingNotes::Hint::none);
}

// How to hold a fish comes before the first cast, and again when there is a green bar, until he has landed
// one.
FishingNotes::Hint PlayView::_hint() const {
    using Hint = FishingNotes::Hint;
    // The 4 seconds run down in whatever phase he is and aren't filled up again, so once they are
    // over the hint about holding gives way to the one about casting for good.
    if (_play.phase() == Phase::ready) return _hint_seconds > 0 ? Hint::holding : Hint::casting;
    return _play.phase() == Phase::fighting && !_has_landed ? Hint::fighting : Hint::none;
}
