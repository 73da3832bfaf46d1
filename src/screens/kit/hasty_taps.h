// Whoever taps fast taps once more when what he tapped has gone already: speech that was heard to its end, a
// page that closed. That tap is still for it, and does nothing to whatever lies there now. Above everything
// else.
#pragma once

#include "engine/scene.h"

class HastyTaps : public Layer {
public:
    HastyTaps();
    void first_look(PointerEvent& event) override;

private:
    // What a finger met. A page that was built anew has other buttons, which are still the same to the
    // player.
    struct Met {
        Weak<Control> control;
        std::string name, caption;
    };
    static Met _meet(Point window);
    bool _is_late(const Met& met, Point window) const;

    Met _meant;  // by the taps of the last moment
    Point _at;
    double _since = -1;  // the last press, whatever came of it
    int _finger = -1;    // that is held down for nothing
};
