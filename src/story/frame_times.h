// What each frame of a story costs the main thread: the touches before it, its own work, and whatever holds
// it up. The driver's part of drawing is left out.
#pragma once

#include <functional>
#include <vector>

#include "base/numbers.h"

class Scene;

class FrameTimes {
public:
    struct Frame {
        double work = 0, waiting = 0;  // seconds
        Int line = 0;                  // of the story
        double seconds() const { return work + waiting; }
    };
    std::vector<Frame> longest(Int count) const;

    void spend(const std::function<void()>& work);
    void end_frame(Int line, Scene& scene);

private:
    std::vector<Frame> _frames;
    Frame _now;  // as far as it has come
};
