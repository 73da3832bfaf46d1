#include "screens/expedition/interlude.h"

#include "engine/scene.h"

static constexpr double LEAST_SECONDS = 0.05;

Interlude::Interlude(std::string name, double seconds)
    : Control(std::move(name)), _duration(std::max(seconds, LEAST_SECONDS)) {
    fill();
}

void Interlude::process(double seconds) {
    if (!_running) return;
    const bool holds = !Scene::get().window_has_focus();
    if (holds != std::exchange(_held, holds)) hold(holds);
    if (holds) return;
    _passed = std::min(_passed + seconds, _duration);
    play(_passed, _passed / _duration);
    if (_passed >= _duration) _end(true);
}

void Interlude::skip() {
    if (!_running) return;
    _passed = _duration;
    play(_passed, 1);
    _end(true);
}

void Interlude::notice(Notice notice) {
    if (notice == Notice::hidden) _end(false);
}

void Interlude::_end(bool whole) {
    if (!std::exchange(_running, false)) return;
    ended();
    completed(whole);
}
