// What hangs there: its name, how long and how heavy it is, and whether it is the heaviest of its kind so
// far.
#pragma once

#include "engine/containers.h"

class Label;

class ResultPanel : public Panel {
public:
    ResultPanel();
    void show(const Value& caught, const std::string& note);
    void slide(double at);  // in with a moment of the cast, see CastTimeline

private:
    Label *_name, *_tags, *_length, *_weight, *_note;
};
