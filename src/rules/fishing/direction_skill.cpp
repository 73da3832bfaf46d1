/*
 * Runs the cues of the rod as a cycle of stages: waiting, asking, praising after a right answer,
 * resting, and waiting again. advance() moves the clocks and ends the stages, while pull() notes
 * the thumb and answers sideways cues at once. A lift is judged in advance(), because it has to
 * last.
 */
#include "rules/fishing/direction_skill.h"

#include <algorithm>
#include <cmath>

#include "rules/fishing/estuary_balance.h"
#include "rules/fishing/fight.h"

// Counted from cue to cue, so answer, praise and rest lie within it: at most 0.6 + 0.65 + 0.8 =
// 2.05 of the 6 seconds after a sideways cue.
static constexpr double INTERVAL = 6, INTERVAL_AT_SEA = 5;  // seconds from one cue to the next
static constexpr double PRAISE_SECONDS = 0.65, REST_SECONDS = 0.8;
static constexpr double LIFT_SECONDS = 0.45;
static constexpr float SLIDE = 28, LIFT = 26;  // units of the canvas
static constexpr double A_HAIR = 1e-6;

void DirectionSkill::begin(const std::string& place) {
    const bool at_sea = std::ranges::find(EstuaryBalance::PLACES, place) != std::end(EstuaryBalance::PLACES);
    _interval = at_sea ? INTERVAL_AT_SEA : INTERVAL;
    _enter(Stage::waiting);
    _since = 0;
    _was_showing = false;
    let_go();
}

void DirectionSkill::_enter(Stage stage, double seconds) {
    _stage = stage;
    _left = seconds;
    _held_up = 0;
}

void DirectionSkill::advance(double seconds, Fight& fight) {
    // Noted before the stage can change, so the step in which a cue or praise ends is still
    // sheltered.
    _was_showing = _is_showing();
    _since += seconds;
    _left = std::max(0.0, _left - seconds);
    if (_left < A_HAIR) _left = 0;
    switch (_stage) {
        case Stage::waiting:
            if (_since >= _interval - A_HAIR) _ask();
            break;
        case Stage::asking:
            _wait_for_answer(seconds, fight);
            break;
        case Stage::praising:
            if (_left == 0) _enter(Stage::resting, REST_SECONDS);
            break;
        case Stage::resting:
            if (_left == 0) _enter(Stage::waiting);
            break;
    }
}

void DirectionSkill::_ask() {
    static constexpr Way IN_TURN[] = {Way::right, Way::left, Way::up};
    _way = IN_TURN[_cues++ % std::size(IN_TURN)];
    _since = 0;
    _enter(Stage::asking, CUE_SECONDS);
}

// A lift takes nearly as long as the cue: one that has begun in time may be finished.
void DirectionSkill::_wait_for_answer(double seconds, Fight& fight) {
    // Up is negative y. Sinking below the height even once starts the count again.
    const bool is_lifting = _way == Way::up && _pulled.y <= -LIFT;
    _held_up = is_lifting ? _held_up + seconds : 0;
    // Asked before the time limit: a lift begun 0.3 seconds into the cue succeeds at 0.75, though
    // the cue lasts 0.6.
    if (_held_up >= LIFT_SECONDS - A_HAIR) {
        _succeed(fight);
    } else if (_left == 0 && !is_lifting) {
        _enter(Stage::resting, REST_SECONDS);
    }
}

void DirectionSkill::pull(Point by, Fight& fight) {
    // Kept outside a cue as well, since a lift is read from it later.
    _pulled = by;
    if (!is_asking() || _way == Way::up) return;
    const float slid = _way == Way::right ? by.x : -by.x;
    if (slid >= SLIDE && slid > std::abs(by.y)) _succeed(fight);
}

void DirectionSkill::_succeed(Fight& fight) {
    // Leaving the asking stage right after this keeps one cue from paying twice.
    fight.reward();
    _enter(Stage::praising, PRAISE_SECONDS);
}

double DirectionSkill::lifted() const { return std::min(1.0, _held_up / LIFT_SECONDS); }
