// A button for what shouldn't happen by accident: a finger that strayed, even if it came back, or that a
// second one has joined, doesn't press it. Whoever acts while it is held hears that nothing will come of it.
#pragma once

#include "engine/button.h"

class TouchActionButton : public Button {
public:
    using Button::Button;

    bool is_pulled = false;  // as a lever: a finger strays only where it slips off

    Signal<> touch_gesture_canceled;  // once a touch
    void cancel_touch_activation();

    void first_look(PointerEvent& event) override;
    void pointer(PointerEvent& event) override;
    void notice(Notice notice) override;

private:
    Point _began;
};
