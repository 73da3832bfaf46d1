// How the hooked fish feels, as a face beside the end of the line: it swims, fights, is tired, or flees.
#pragma once

#include "engine/control.h"
#include "rules/fishing/fight.h"

class FishExpression : public Control {
public:
    FishExpression();

    void show(Fight::Mood mood, Point line_end);  // both on the canvas
    void hide() { set_visible(false); }

protected:
    void draw(Canvas& canvas) override;

private:
    Fight::Mood _mood = Fight::Mood::cruising;
    Point _line_end;  // from here
};
