#include "screens/fishing/play_view.h"

#include "screens/fishing/fish_expression.h"
#include "screens/fishing/fishing_notes.h"
#include "screens/fishing/play.h"
#include "screens/fishing/reel_button.h"
#include "screens/fishing/refined_hud.h"
#include "screens/fishing/result_panel.h"
#include "screens/fishing/rod.h"

using Phase = Play::Phase;

void PlayView::show(const Play& play) {
    const FishingMain::Moment moment = play.moment();
    const Phase phase = play.phase();
    scene.apply_pose(moment);
    scene.can_be_touched = phase == Phase::done;
    if (const Fight* fight = play.fight()) {
        hud.show_fight(*fight);
        expression.show(fight->mood(), scene.line_end());
    } else {
        phase == Phase::charging ? hud.show_charge(play.charge()) : hud.show_nothing();
        expression.hide();
    }
    notes.show_cue(play.bite_cue(), play.fight() ? play.fight()->danger() : 0);
    reel.set_away(phase == Phase::casting || phase == Phase::landing);
    reel.show_charge(phase == Phase::charging ? play.charge() : -1);
    reel.turn(0.65 * scene.rod().reel_angle);
    result.slide(phase == Phase::landing || phase == Phase::done ? moment.at : 0);
}
