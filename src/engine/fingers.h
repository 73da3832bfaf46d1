// The fingers on the window. Each that plays has a number of its own, the lowest that is free; the one with
// number 0 presses, lifts and pulls. A hand that only lies there gives its number to the next finger.
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "engine/input.h"

class Scene;

class Fingers {
public:
    explicit Fingers(Scene& scene) : _scene(scene) {}

    using Id =
        std::pair<std::int64_t, std::int64_t>;  // the system's: of the surface, and of the finger on it
    void press(Id id, Point at);
    void move(Id id, Point at, Point movement);
    void lift(Id id, Point at);
    void forget();  // nobody will tell how their touches end

private:
    struct Finger {
        Id id;
        int number;  // RESTS: it counts for nothing until it is lifted
        Point at;
        Point lies_at;  // since then
        double since;
    };
    static constexpr int RESTS = -1;

    Finger* _find(Id id);
    Finger* _with(int number);
    void _let_rest();
    void _tell(Finger finger, PointerPhase phase, Point movement = {});

    Scene& _scene;
    std::vector<Finger> _down;
};
