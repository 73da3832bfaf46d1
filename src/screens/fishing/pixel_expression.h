// The same faces as FishExpression, drawn of small squares that beat between two pictures.
#pragma once

#include "engine/control.h"
#include "rules/fishing/fight.h"

class PixelExpression : public Control {
public:
    PixelExpression();
    void show(Fight::Mood mood);  // another one begins its beat anew
    void advance(double seconds);
    int frame() const { return _frame; }  // 0 or 1

protected:
    void draw(Canvas& canvas) override;

private:
    Fight::Mood _mood = Fight::Mood::cruising;
    double _clock = 0;
    int _frame = 0;
};
