/*
 * Simulates the fight frame by frame from a profile of numbers. Each advance() moves the fish,
 * then the window, and then judges whether they overlap, which feeds either the progress or the
 * time lost. Progress is also capped by the seconds held, so both have to be complete to win. Once
 * an outcome is set, advance() changes nothing more.
 */
#include "rules/fishing/fight.h"

#include <algorithm>
#include <cmath>

static constexpr double NEAREST = 0.08, FARTHEST = 0.92;  // the fish keeps off the rail's ends
static constexpr double LONGEST_STEP = 1.0 / 120;
static constexpr double WIND = 0.48, SLACKEN = -0.36;  // the window's speed, held and free
// From falling freely to full speed takes (0.48 + 0.36) / 3.2, about 0.26 seconds.
static constexpr double TURN = 3.2;                    // and how fast that changes, each second
static constexpr double A_HAIR = 1e-9;                 // by which sums of frames may fall short

// Goes at most this far and stops at the target instead of passing it.
static double toward(double value, double target, double most) {
    return value < target ? std::min(target, value + most) : std::max(target, value - most);
}

Fight::Numbers::Numbers(const Value& profile)
    : speed(profile["speed"].number()),
      acceleration(profile["acceleration"].number()),
      frequency(profile["frequency"].number()),
      amplitude(profile["amplitude"].number()),
      sway(profile.get("sway", 1.0)),
      period(profile["period"].number()),
      gain(profile["gain"].number()),
      loss(profile["loss"].number()),
      required(profile.get("progress_required", 100.0)),
      control_seconds(std::max(0.001, profile.get("control_seconds", 7.0))),
      recovery(profile.get("danger_recovery", 1.5)),
      escape(profile["escape"].number()),
      bold_push(profile["estuary_profile"].flag() ? 0.35 : 0.65),
      bold_speed(profile["estuary_profile"].flag() ? 0.4 : 0.7) {}

Fight::Fight(const Value& profile, double half_width) : _numbers(profile), _half_width(half_width) {}

// A period of 5 seconds cruises until 0.9, struggles until 3.25, tires until 4 and tries to escape
// until 5.
Fight::Mood Fight::mood() const {
    const double share = std::fmod(_time, _numbers.period) / _numbers.period;
    return share < 0.18   ? Mood::cruising
           : share < 0.65 ? Mood::struggling
           : share < 0.8  ? Mood::tired
                          : Mood::escaping;
}

double Fight::surge() const {
    const Mood now = mood();
    return now == Mood::struggling ? 0.65 : now == Mood::escaping ? 1 : 0;
}

bool Fight::is_matched() const { return std::abs(_window - _fish) <= _half_width; }

void Fight::advance(double seconds, bool is_held, bool is_sheltered) {
    if (_outcome != Outcome::undecided) return;
    // First, because _move_fish() counts back from the new time to place its small steps.
    _time += seconds;
    _move_fish(seconds, is_sheltered);
    _move_window(seconds, is_held);
    _judge(seconds, is_sheltered);
}

void Fight::_move_fish(double seconds, bool is_sheltered) {
    // A frame of 1/30 second makes 4 steps. Without the hair a rounding error could make it 5.
    const double steps = std::max(1.0, std::ceil(seconds / LONGEST_STEP - A_HAIR));
    const double step = seconds / steps, push = surge();
    for (double done = 1; done <= steps; ++done) {
        // The exponential makes the approach independent of the step's length; about half the gap
        // is closed in 0.1 seconds.
        _agitation = std::lerp(_agitation, push, 1 - std::exp(-7 * step));
        is_sheltered ? _drift(step) : _swim(step, _time - seconds + done * step);
    }
}

void Fight::_drift(double seconds) {
    const double target = std::clamp(0.6 * _numbers.speed, 0.06, 0.14);
    // The room left limits the speed, so the fish brakes before the end: at a speed of 0.14 from
    // 0.056 away.
    const double room = std::max(0.0, FARTHEST - _fish);
    const double speed = toward(std::max(0.0, _fish_speed), target, seconds * _numbers.acceleration);
    _fish_speed = std::min(speed, 2.5 * room);
    _fish = std::min(FARTHEST, _fish + _fish_speed * seconds);
}

// A spring draws it to where it wants to be, which wanders about, the more wildly the harder it pushes.
void Fight::_swim(double seconds, double at) {
    const double turn = at * _numbers.frequency;
    const double wild = 0.08 * std::sin(2.13 * turn + 0.8) + 0.11 * _agitation * std::sin(3.6 * turn + 1.4);
    const double wanted =
        std::clamp(0.5 + _numbers.amplitude * std::sin(turn) + _numbers.sway * wild, NEAREST, FARTHEST);
    const double push = _numbers.acceleration * (0.65 + _agitation * _numbers.bold_push);
    const double fastest = _numbers.speed * (0.6 + _agitation * _numbers.bold_speed);
    // Pull towards the wanted spot less damping, cut to what the fish can muster: at rest and 0.1
    // away it asks for 4.5.
    const double change = std::clamp(45 * (wanted - _fish) - 7 * _fish_speed, -push, push);
    _fish_speed = std::clamp(_fish_speed + change * seconds, -fastest, fastest);
    _fish = std::clamp(_fish + _fish_speed * seconds, NEAREST, FARTHEST);
    if (_fish == NEAREST || _fish == FARTHEST) _fish_speed = 0;
}

void Fight::_move_window(double seconds, bool is_held) {
    _window_speed = toward(_window_speed, is_held ? WIND : SLACKEN, TURN * seconds);
    _window = std::clamp(_window + _window_speed * seconds, _half_width, 1 - _half_width);
    // Otherwise speed gathered against the end would have to be undone before the window could
    // turn back.
    if (_window == _half_width || _window == 1 - _half_width) _window_speed = 0;
}

// It can't be nearly beaten before it was held for nearly as long as it must be.
void Fight::_judge(double seconds, bool is_sheltered) {
    const bool matched = is_matched();
    if (matched) _matched += seconds;
    // Shelter stops the loss but not the gain of a fish that is in the window.
    const double change = matched ? _numbers.gain : is_sheltered ? 0 : -_numbers.loss;
    _progress = std::clamp(_progress + seconds * change / _numbers.required, 0.0, 1.0);
    // After 2 of 7 seconds held, progress can't pass 0.286. Losing the fish lowers progress but
    // never the seconds held.
    _progress = std::min(_progress, _matched / _numbers.control_seconds);

    if (matched) {
        _lost = std::max(0.0, _lost - seconds * _numbers.recovery);
    } else if (!is_sheltered) {
        _lost += seconds;
    }
    // Asked first, so getting away goes before being beaten. No fish escapes in a sheltered step.
    if (!is_sheltered && _lost >= _numbers.escape) {
        _outcome = Outcome::escaped;
    } else if (_progress >= 1 - A_HAIR && _matched >= _numbers.control_seconds - A_HAIR) {
        _outcome = Outcome::beaten;
    }
}

void Fight::reward() {
    constexpr double SHARE = 0.1;
    _progress = std::min(1.0, _progress + SHARE);
    // Without these seconds the cap in _judge() would take the gift back. With 7 seconds to hold
    // they are 0.7; the outcome itself waits for the next advance().
    _matched += SHARE * _numbers.control_seconds;
}
