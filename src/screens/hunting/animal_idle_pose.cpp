/*
 * Turns an animal's head by two slow sine waves between enter and leave, both of which put the
 * pose to rest. The figure is kept by pointer and must live until leave.
 */
#include "screens/hunting/animal_idle_pose.h"

#include <algorithm>

void AnimalIdlePose::enter(Figure& animal) {
    _animal = &animal;
    _elapsed = 0;
    animal.pose.rest();
}

void AnimalIdlePose::step(double seconds, bool looking) {
    if (!_animal || seconds <= 0) return;
    _elapsed += seconds;
    const int head = _animal->model().bone("Head");
    if (head < 0) return;
    constexpr double SETTLES = 0.3;  // seconds
    // Grows from 0 to 1, half at 0.15 seconds, so that the motion swells gently out of the rest
    // pose.
    const double settled = std::min(_elapsed / SETTLES, 1.0);
    const double turn = std::sin(0.7 * _elapsed) * (looking ? 0.012 : 0.025) * settled;
    const double breath = std::sin(2.1 * _elapsed) * 0.008 * settled;
    // Each step starts from the model's own turn, so the small angles never add up.
    const quat at_rest = _animal->model().bones[static_cast<std::size_t>(head)].turn;
    _animal->pose.turn(head, at_rest * turn_about({0, 1, 0}, static_cast<float>(turn)) *
                                 turn_about({1, 0, 0}, static_cast<float>(breath)));
}

void AnimalIdlePose::leave() {
    if (_animal) _animal->pose.rest();
    _animal = nullptr;
}
