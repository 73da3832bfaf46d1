// Where one fishes, painted: the sky, the water, which moves, and what stands around it. It goes on beyond
// the canvas of 480 x 860, on all sides. Its host lets the time pass.
#pragma once

#include <string>
#include <vector>

#include "engine/control.h"

class LakeBackground : public Control {
public:
    // Of one of the places where one fishes. True as soon as `draw` has nothing to wait for.
    static bool prepare(const std::string& place);

    explicit LakeBackground(std::string place);

    void animate(double clock,
                 float lift = 0);   // in seconds; 1: the view looks up, and a lake sinks out of it
    float sinks(float lift) const;  // by so many units: a bay stays where it is
    void splash(Point at);          // rings spread from there

protected:
    void draw(Canvas& canvas) override;

private:
    void _draw_water(Canvas& canvas, const Picture& water, Rect into) const;

    struct Ring {
        Point at;
        double began;
    };
    const struct Scenery& _scenery;
    double _clock = 0;
    float _lift = 0;
    std::vector<Ring> _rings;  // the last ones
};
