#include "story/frame_times.h"

#include <algorithm>

#include "base/outside.h"
#include "base/own_time.h"
#include "engine/no_canvas.h"
#include "engine/scene.h"

void FrameTimes::spend(const std::function<void()>& work) {
    const double before = Outside::seconds();
    _now.work += seconds_of(work);
    _now.waiting += Outside::seconds() - before;
}

void FrameTimes::end_frame(Int line, Scene& scene) {
    NoCanvas canvas;
    if (scene.needs_drawing()) spend([&] { scene.draw(canvas); });
    _now.line = line;
    _frames.push_back(std::exchange(_now, {}));
}

std::vector<FrameTimes::Frame> FrameTimes::longest(Int count) const {
    std::vector<Frame> frames = _frames;
    std::ranges::sort(frames, std::greater(), &Frame::seconds);
    frames.resize(std::min(frames.size(), static_cast<std::size_t>(count)));
    return frames;
}
