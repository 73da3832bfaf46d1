// What lies over the wood while one aims: the reticle, red crosses where arrows will hit, the one that flies,
// and the flash of a shot. Places are in its units.
#pragma once

#include <vector>

#include "engine/control.h"

class AimOverlay : public Control {
public:
    AimOverlay();

    void aim(bool on_target);
    void mark(std::vector<Point> marks);
    void point_out(std::vector<Point> organs);  // those that are too small to be seen
    void shoot(Point at, bool arrow);
    void see(float clearly);  // 0 to 1, in a moment of dead-eye

    bool advance(double seconds);  // false: nothing moves

protected:
    void draw(Canvas& canvas) override;

private:
    void _draw_cross(Canvas& canvas, Point middle) const;
    void _darken_edges(Canvas& canvas) const;
    void _draw_shot(Canvas& canvas) const;

    bool _on_target = false, _is_arrow = true;
    std::vector<Point> _marks, _organs;
    Point _goal;
    double _flies = 1;  // seconds since the shot
    float _flash = 0, _moment = 0;
};
