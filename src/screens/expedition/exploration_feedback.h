// What the player sees and hears between a search and its finds, and before a fight: a card at the foot of
// the screen that ends with what came of it, or a red sign at its head. Touches fall through.
#pragma once

#include "engine/label.h"
#include "engine/progress_bar.h"
#include "engine/sound.h"
#include "screens/expedition/interlude.h"

class ExplorationFeedback : public Interlude {
public:
    // A search that ends with this line; the mark of what is searched, if there is one, bobs meanwhile.
    ExplorationFeedback(std::string result, Control* mark);
    ExplorationFeedback();  // somebody is there

    static Sound sound(bool of_search);

protected:
    void play(double seconds, double share) override;
    void hold(bool holds) override { _voice.paused = holds; }
    void ended() override;

private:
    std::string _result;
    Weak<Control> _mark;
    Point _mark_place;
    Label* _caption = nullptr;
    ProgressBar* _bar = nullptr;
    Voice _voice;
};
