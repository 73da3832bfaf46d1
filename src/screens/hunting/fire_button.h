// The trigger: a round plate with a reticle, what it does now, and a ring that closes while the weapon is
// made ready.
#pragma once

#include <string>

#include "screens/kit/thumb_plate.h"

class FireButton : public ThumbPlate {
public:
    explicit FireButton(std::string name);

    Signal<> pressed;

    void set_state(const std::string& caption, bool enabled,
                   float progress);  // of the ring; 0: there is none
    const std::string& caption() const { return _caption; }
    bool usable() const override { return _enabled; }

protected:
    void draw_face(Canvas& canvas) override;
    void draw_ring(Canvas& canvas) override;

private:
    std::string _caption;
    bool _enabled = true, _strayed = false;
    float _progress = 0;
};
