/*
 * Compares the scene's change count with the last one on every beat, in a routine that runs
 * between watch(true) and watch(false).
 */
#include "screens/guide/screen_watch.h"

#include "engine/scene.h"

void ScreenWatch::watch(bool on) {
    if (on == _watching.active()) return;
    _watching.stop();
    if (!on) return;
    _seen = -1;
    _watching = run([this]() -> Routine {
        while (true) {
            co_await seconds(BEAT);
            const Int now = Scene::get().changes();
            beat(std::exchange(_seen, now) != now);
        }
    });
}

void ScreenWatch::pulse() {
    // True when nothing has changed since the last beat. Otherwise _seen stays old, so that the
    // next beat still reports the real change.
    const bool is_new = Scene::get().changes() == _seen;
    Scene::get().redraw();
    if (is_new) _seen = Scene::get().changes();
}
