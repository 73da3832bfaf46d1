// What the player does at the water: he holds the reel, and the rod swings back; he lets go, and the float
// flies; a fish bites, and he holds and lets go until it is beaten or gone. Time passes only as its owner
// lets it, and everything that is seen follows from here.
//
//     on(play.cast, …)      // draw a fish, pay for the cast, and `hook` it; nothing bites before that
//     on(play.beaten, …)    // store it
#pragma once

#include <optional>

#include "rules/fishing/direction_skill.h"
#include "rules/fishing/fight.h"
#include "screens/fishing/fishing_audio.h"
#include "screens/fishing/fishing_main.h"

class Play {
public:
    enum class Phase { ready, charging, casting, fighting, landing, done, failed };
    Phase phase() const { return _phase; }
    double phase_time() const { return _time; }  // seconds; a landing's goes on while the fish hangs there
    double clock() const { return _clock; }      // seconds of play so far

    Signal<> cast, beaten, lost, landed;

    bool is_idle() const;   // he stands there with the line out of the water
    bool can_cast() const;  // and isn't still tapping for a fish that is gone
    void press();
    void release();
    void forget_press();  // the thumb was taken away: that throws nothing, and holds nothing

    // What bites: the numbers of its fight, and half the window's width. With the fisherman's rod its place,
    // too.
    void hook(const Value& fight, double half_width, const std::optional<std::string>& skilled_at);
    void call_back();    // nothing came of the cast
    void show_landed();  // a fish that hung there before
    void advance(double seconds);

    const Fight* fight() const { return _phase == Phase::fighting ? &*_fight : nullptr; }
    const DirectionSkill& skill() const { return _skill; }
    bool pull(Point by);  // the thumb has moved so far since it came down; false: that means nothing
    bool is_held() const { return _held; }
    double charge() const;               // 0 to 1
    double bite_cue() const;             // 1 at the bite, and 0 a moment later
    FishingMain::Moment moment() const;  // to be shown
    double reel_speed() const;
    FishingAudio::Line line() const;

    FishingAudio audio;

private:
    void _enter(Phase phase);
    void _let_reel_go();
    double _at() const;  // on the timeline
    double _landing_seconds() const;

    Phase _phase = Phase::ready;
    double _time = 0, _clock = 0;
    double _came_from = 0;     // the timeline's moment when this phase began
    bool _comes_back = false;  // the float, from wherever it was
    double _pressed_at = -1;
    bool _held = false;

    Dict _profile;  // of the hooked fish
    double _half_width = 0;
    std::optional<std::string> _skilled_at;
    std::optional<Fight> _fight;
    DirectionSkill _skill;
};
