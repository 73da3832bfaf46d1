// Who keeps something busy. It is free again when the last hold is dropped, however that comes about.
//
//     auto hold = actions.hold();
//     if (actions.any()) return;
#pragma once

#include <memory>

#include "base/signal.h"

class Holds {
public:
    using Hold = std::shared_ptr<const void>;

    [[nodiscard]] Hold hold() {
        Hold held = _held.lock();
        if (!held)
            _held = held = Hold(nullptr, [released = std::weak_ptr(_released)](const void*) {
                if (auto tell = released.lock()) (*tell)();
            });
        return held;
    }
    bool any() const { return !_held.expired(); }
    Signal<>& released() { return *_released; }

private:
    std::weak_ptr<const void> _held;
    std::shared_ptr<Signal<>> _released = std::make_shared<Signal<>>();
};
