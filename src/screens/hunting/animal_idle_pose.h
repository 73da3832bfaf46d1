// Keeps an animal alive that only stands there: it breathes, and its head turns a little to and fro.
#pragma once

#include "engine/world.h"

class AnimalIdlePose {
public:
    void enter(Figure& animal);
    void step(double seconds, bool looking);
    void leave();
    bool active() const { return _animal != nullptr; }

private:
    Figure* _animal = nullptr;
    double _elapsed = 0;
};
