#include "screens/hunting/trail_playback.h"

#include "rules/hunting/hunting_awareness.h"

TrailPlayback::Moment TrailPlayback::_of(const Value& trail) {
    return {trail["elapsed"].real(), HuntingAwareness::observer(trail), HuntingAwareness::position(trail)};
}

void TrailPlayback::jump(const Value& trail) {
    _to_come.clear();
    _now = _of(trail);
}

void TrailPlayback::take(const Value& trail) {
    const Moment next = _of(trail);
    const double latest = _to_come.empty() ? _now.at : _to_come.back().at;
    if (next.at > latest) _to_come.push_back(next);
}

void TrailPlayback::put_animal(const Value& trail) {
    _now.animal = HuntingAwareness::position(trail);
    for (Moment& moment : _to_come) moment.animal = _now.animal;
}

bool TrailPlayback::advance(double seconds) {
    constexpr double LATE = 0.7, HURRY = 1.3;  // seconds behind, and how fast that is made up for
    if (_to_come.empty() || seconds <= 0) return false;
    const bool is_late = _to_come.back().at - _now.at > LATE;
    const double until = _now.at + seconds * (is_late ? HURRY : 1);
    while (!_to_come.empty() && _to_come.front().at <= until) {
        _now = _to_come.front();
        _to_come.pop_front();
    }
    if (_to_come.empty()) return true;
    const Moment& next = _to_come.front();
    const double share = (until - _now.at) / (next.at - _now.at);
    _now.player = _now.player + (next.player - _now.player) * share;
    _now.animal = _now.animal + (next.animal - _now.animal) * share;
    _now.at = until;
    return true;
}
