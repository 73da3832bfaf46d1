// A button for the thumb that is free: any finger taps it, as the first one lies on the stick.
#pragma once

#include "engine/button.h"

class HudActionButton : public Button {
public:
    using Button::Button;

    bool is_held() const override { return _finger != NONE; }
    void pointer(PointerEvent& event) override;
    void notice(Notice notice) override;

private:
    static constexpr int NONE = -1;
    int _finger = NONE;
    Point _began;
};
