// What there is to say at the water: where he is and how he is doing, what came of his last step, and that
// something bites.
#pragma once

#include <string>

#include "engine/control.h"

class DayCycle;
class Label;
class Panel;

class FishingNotes : public Control {
public:
    explicit FishingNotes(const std::string& place);

    void show_angler(const DayCycle& shop);  // his strength, and the bait on his hook

    void say(const std::string& text);        // until the next time
    void hint(bool is_due, bool below_bars);  // how to hold a fish, if nothing else is said
    void tell_of_chum(const std::string& text);
    void show_bite(double cue);  // 1: here it is, 0: no more
    void advance(double seconds);

private:
    Panel *_line_frame, *_chum_frame;
    Label *_angler, *_line, *_chum, *_bite;
    double _chum_seconds = 0;
    bool _hints = false;
};
