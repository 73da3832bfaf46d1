// The fight with a hooked fish. On a rail from 0 to 1 the fish swims about, and the player's green window
// moves right while he holds the reel and left while he doesn't. As long as the fish is in the window, it
// tires and comes closer; outside it gets free. It moves alike however long the frames are.
#pragma once

#include "base/value.h"

class Fight {
public:
    // By the numbers of FightRules; the window's half width is a share of the rail.
    Fight(const Value& profile, double half_width);

    enum class Mood { cruising, struggling, tired, escaping };
    enum class Outcome { undecided, beaten, escaped };

    // Sheltered: what the fisherman's rod does for a moment. The fish drifts to the right and gains nothing.
    void advance(double seconds, bool is_held, bool is_sheltered = false);
    Outcome outcome() const { return _outcome; }

    double time() const { return _time; }
    Mood mood() const;
    double surge() const;  // how hard the fish pushes in this mood, 0 to 1
    double fish() const { return _fish; }
    double window() const { return _window; }  // its middle
    double window_speed() const { return _window_speed; }
    double half_width() const { return _half_width; }
    bool is_matched() const;
    double progress() const { return _progress; }              // 0 to 1
    double danger() const { return _lost / _numbers.escape; }  // 1: it gets away

    // A tenth of the whole way, as if the fish had been held for so long.
    void reward();
    void stop_window() { _window_speed = 0; }

private:
    void _move_fish(double seconds, bool is_sheltered);
    void _drift(double seconds);
    void _swim(double seconds, double at);
    void _move_window(double seconds, bool is_held);
    void _judge(double seconds, bool is_sheltered);

    const struct Numbers {
        explicit Numbers(const Value& profile);
        double speed, acceleration, frequency, amplitude, sway, period;
        double gain, loss, required, control_seconds, recovery, escape;
        double bold_push, bold_speed;  // how much more a fish that pushes with all its strength dares
    } _numbers;
    const double _half_width;

    double _time = 0;
    double _fish = 0.45, _fish_speed = 0, _agitation = 0;
    double _window = 0.45, _window_speed = 0;
    double _progress = 0, _matched = 0, _lost = 0;  // seconds held; seconds lost, less what was made good
    Outcome _outcome = Outcome::undecided;
};
