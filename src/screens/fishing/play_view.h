// What is seen and held of Play, on a canvas of 480 x 860: the water with the rod over it, the reel, and what
// lies above them. The lake of a shop and the one for practice are both this; they differ in what a cast
// costs and what becomes of the fish.
//
//     on(view.reel.held_down, …)   // may he cast? then play.press()
//     view.advance(seconds, is_covered);
//     view.show(next_cast);
#pragma once

#include "engine/control.h"
#include "screens/fishing/fishing_notes.h"

class Button;
class DirectionPrompt;
class FishExpression;
class FishingMain;
class Play;
class RefinedHud;
class RefinedReelButton;
class ResultPanel;

class PlayView : public Control {
public:
    PlayView(Play& play, const std::string& place);

    // Its parts, from the water to what a thumb holds.
    FishingMain& scene;
    RefinedHud& hud;
    FishExpression& expression;
    FishingNotes& notes;
    DirectionPrompt& prompt;
    ResultPanel& result;
    RefinedReelButton& reel;
    Button& backpack;  // there between two casts

    // Under a page, or while he looks elsewhere, all of it rests: no fish gets away meanwhile.
    void advance(double seconds, bool is_covered);
    bool rests() const { return _rests; }
    static constexpr Int BEGINNERS_CASTS = 6;  // which come with a hint
    void show(Int next_cast);
    void notice(Notice notice) override;

private:
    void _forget_press();
    void _spread_rings(double seconds);
    FishingNotes::Hint _hint() const;

    Play& _play;
    bool _rests = false;
    double _hint_seconds = 4;
    bool _has_landed = false;
    double _shown_at = 0;  // the moment of the cast
    double _since_ring = 0;
};
