/*
 * Makes reverberation, one sample of input for each call, from eight delay lines that feed one
 * another.
 */
#include "room.h"

#include <cmath>

Room::Room(double seconds) {
    static constexpr size_t WAYS[WALLS] = {1123, 1327, 1583, 1801,
                                           2053, 2311, 2617, 2903};  // prime to each other
    for (size_t i = 0; i < WALLS; ++i) {
        _walls[i].way.resize(WAYS[i]);
        // A round takes WAYS[i] samples, so within `seconds` the rounds together leave exp(-6.9),
        // about a thousandth.
        _walls[i].kept = float(std::exp(-6.9 * double(WAYS[i]) / (seconds * RATE)));
    }
}

void Room::answer(float heard, float& left, float& right) {
    float back[WALLS], sum = 0;
    for (size_t i = 0; i < WALLS; ++i) {
        Wall& wall = _walls[i];
        wall.dull += 0.6f * (wall.way[wall.at] - wall.dull);  // walls keep the high tones
        back[i] = wall.dull * wall.kept;
        sum += back[i];
        (i % 2 ? left : right) += back[i] * (i % 4 < 2 ? 0.5f : -0.5f);
    }
    // Waits until all eight are read, as `sum` needs each; taking off a quarter of it keeps their
    // energy.
    for (size_t i = 0; i < WALLS; ++i) {
        Wall& wall = _walls[i];
        wall.way[wall.at] = heard + back[i] - sum * 2 / WALLS;  // each throws it on to all the others
        wall.at = (wall.at + 1) % wall.way.size();
    }
}
