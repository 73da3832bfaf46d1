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

    void say(const std::string& text);  // until the next time
    enum class Hint { none, casting, holding, fighting };
    void hint(Hint due);  // if nothing else is said
    void tell_of_chum(const std::string& text);
    void show_cue(double bite, double danger);  // 1: here it is, or it gets away; 0: no more
    void advance(double seconds);

private:
    Panel *_line_frame, *_chum_frame, *_cue_frame;
    Label *_angler, *_line, *_chum, *_cue;
    double _chum_seconds = 0;
    Hint _hint = Hint::none;
};
