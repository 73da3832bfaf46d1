/*
 * Turns the system's touches into numbered pointer events for the scene. A press takes the lowest
 * free number and joins _down; moves and lifts find their finger there by Id, and _tell passes
 * them on unless the finger rests. Before a press is numbered, _let_rest may take 0 away from a
 * finger that has lain still.
 */
#include "engine/fingers.h"

#include <algorithm>

#include "base/outside.h"
#include "engine/scene.h"

static constexpr double REST_SECONDS = 1;

Fingers::Finger* Fingers::_find(Id id) {
    auto found = std::ranges::find(_down, id, &Finger::id);
    return found == _down.end() ? nullptr : &*found;
}

Fingers::Finger* Fingers::_with(int number) {
    auto found = std::ranges::find(_down, number, &Finger::number);
    return found == _down.end() ? nullptr : &*found;
}

void Fingers::_tell(Finger finger, PointerPhase phase, Point movement) {
    if (finger.number == RESTS) return;
    PointerEvent event;
    event.phase = phase;
    event.index = finger.number;
    event.window = finger.at;
    event.movement = movement;
    _scene.pointer(event);
}

// Whoever holds a button or a thing with it is playing, however still he keeps.
void Fingers::_let_rest() {
    Finger* first = _with(0);
    if (!first || Outside::seconds() - first->since < REST_SECONDS || _scene.is_holding(0)) return;
    // Copied while it still has its number: _tell is silent for RESTS, and the scene must hear
    // that pointer 0 is canceled.
    const Finger playing = *first;
    first->number = RESTS;
    _tell(playing, PointerPhase::canceled);
}

void Fingers::press(Id id, Point at) {
    if (const Finger* known = _find(id)) lift(id, known->at);  // in between, unheard
    _let_rest();
    int number = 0;
    while (_with(number)) ++number;
    _down.push_back({id, number, at, at, Outside::seconds()});
    _tell(_down.back(), PointerPhase::pressed);
}

void Fingers::move(Id id, Point at, Point movement) {
    Finger* finger = _find(id);
    if (!finger) return;  // it came down before our time
    finger->at = at;
    // Measured from where it last began to lie, so slow drifting adds up and restarts the rest
    // time.
    if (distance(at, finger->lies_at) >= TAP_SLOP) {
        finger->lies_at = at;
        finger->since = Outside::seconds();
    }
    _tell(*finger, PointerPhase::moved, movement);
}

void Fingers::lift(Id id, Point at) {
    const Finger* known = _find(id);
    if (!known) return;
    Finger finger = *known;
    finger.at = at;
    // This ends what known points to, hence the copy; the number is free before the scene hears of
    // the release.
    std::erase_if(_down, [&](const Finger& down) { return down.id == id; });
    _tell(finger, PointerPhase::released);
}

void Fingers::forget() {
    for (const Finger& finger : std::exchange(_down, {})) _tell(finger, PointerPhase::canceled);
}
