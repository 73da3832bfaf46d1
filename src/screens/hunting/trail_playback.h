// A hunt goes on in a few steps a second, each of which is saved. Played a moment later, they are an even
// walk, and an even flight.
#pragma once

#include <deque>

#include "rules/hunting/trail_point.h"

class TrailPlayback {
public:
    void take(const Value& trail);        // as it stands after a step
    void jump(const Value& trail);        // at once
    void put_animal(const Value& trail);  // it stands elsewhere, before anybody has seen it
    bool advance(double seconds);         // false: everything has been seen

    TrailPoint player() const { return _now.player; }
    TrailPoint animal() const { return _now.animal; }

private:
    struct Moment {
        double at = 0;
        TrailPoint player, animal;
    };
    static Moment _of(const Value& trail);

    Moment _now;
    std::deque<Moment> _to_come;
};
