// The points for a new shop's luggage, as beads that go out when they are spent. The golden ones pay for
// anything; the green ones, which closed shops have brought, only for ordinary supplies, and go first.
#pragma once

#include "engine/control.h"

class PointBeads : public Control {
public:
    PointBeads(const Value& selection, Int bonus);

protected:
    void draw(Canvas& canvas) override;

private:
    Int _all, _golden, _green;  // the last two are left
};
