// A fish in the tank whose species nobody has described. It goes around on a wide ellipse, cruises and rests
// by turns, and beats with whatever bones it has.
#pragma once

#include <array>

#include "base/chance.h"
#include "engine/world.h"

class AquariumSwim {
public:
    struct Fish {
        Int uid, grams;
        float size;  // of its model
    };
    AquariumSwim(Figure& figure, const Fish& fish, int place);

    void advance(double seconds, double time);  // the tank's

private:
    void _change_pace(double seconds);
    void _beat(double seconds, double turn);  // radians a second that it turns
    void _bend(int bone, double about_y, double about_x, double about_z);

    Figure* _figure;
    float _size;

    // Its way. In seconds, radians, and radians a second.
    Random _chance;
    double _cruise, _speed, _phase, _height, _pace_lasts, _heading = 0;
    bool _is_resting = false;

    // Its body.
    std::array<int, 3> _tail;
    std::array<int, 2> _fins;
    double _wave, _tempo, _effort = 1;
};
