// How a hunted animal behaves: it roams about its home, notices who comes near, watches him, and runs. A boar
// or a wolf that is startled at close range charges instead. All of it lies in the hunt's record "trail".
#pragma once

#include "base/value.h"
#include "rules/hunting/trail_point.h"

class DayCycle;

namespace HuntingAwareness {

TrailPoint position(const Value& trail);  // the animal's
TrailPoint observer(const Value& trail);  // the player's

void spawn(const Edit& trail, const std::string& animal, Int seq);  // at `animal_s`
void ensure(const Edit& hunt);                                      // completes earlier records

// What happens around it in a step of time.
struct Stretch {
    double seconds = 0;
    double noise = 0;      // of the player: 1 when he walks fast, 0 when he stands
    bool visible = true;   // it can see him
    bool blocked = false;  // something stands where it wants to go
};
void advance(DayCycle& cycle, const Edit& hunt, const Stretch& stretch);
void startled(const Edit& hunt, bool by_shot = false);

// By how much it gets more alert in a second while it sees him.
double gain(double distance, double noise, bool looking);

}  // namespace HuntingAwareness
