// The splash when the fish breaks the surface, and the drops that fall from it. What is seen follows from the
// moment of the cast alone (CastTimeline).
#pragma once

#include <vector>

#include "engine/control.h"
#include "screens/fishing/cast_timeline.h"

class ParticleEffects : public Control {
public:
    ParticleEffects();

    void apply(double at, float sinks);  // by so many units the lake does while the view goes up

    // Everything is added to what lies behind it.
    struct Sprite {
        int group;
        Point middle;
        Size size;
        float turn, opacity;
        int frame = -1;  // of the foam's film; -1: a splash of water
    };
    static std::vector<Sprite> sprites(double at);
    struct Drop {
        Point from, to;
        float opacity;
    };
    static std::vector<Drop> drops(double at, float sinks = CastTimeline::LAKE_SINKS);

protected:
    void draw(Canvas& canvas) override;

private:
    double _at = 0;
    float _sinks = 0;
};
