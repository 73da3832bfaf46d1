// What lies over the lake while the player casts and fights: how far he swings back; then the rail with his
// green window and the fish, and below it how near the fish has come. The
// rail reddens while the fish gets free.
#pragma once

#include "engine/control.h"

class Fight;

class RefinedHud : public Control {
public:
    RefinedHud();

    void show_charge(double charge);  // 0 to 1
    void show_fight(const Fight& fight);
    void show_nothing();

protected:
    void draw(Canvas& canvas) override;

private:
    void _draw_charge(Canvas& canvas) const;
    void _draw_fight(Canvas& canvas) const;

    enum class Mode { nothing, charge, fight } _mode = Mode::nothing;
    float _charge = 0;
    float _window = 0, _half_width = 0, _fish = 0, _progress = 0, _danger = 0;
    bool _is_matched = false;
};
