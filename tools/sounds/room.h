#pragma once
#include "wave.h"

// How a small room answers to what sounds in it.
class Room {
public:
    explicit Room(double seconds);  // until the answer has faded
    void answer(float heard, float& left, float& right);

private:
    static constexpr size_t WALLS = 8;
    struct Wall {
        Wave way;  // what is still on its way back from it
        size_t at = 0;
        float kept = 0, dull = 0;
    };
    Wall _walls[WALLS];
};
