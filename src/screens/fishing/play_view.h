// What is seen of Play: the scene, and what lies over it.
#pragma once

class FishExpression;
class FishingMain;
class FishingNotes;
class Play;
class RefinedHud;
class RefinedReelButton;
class ResultPanel;

struct PlayView {
    FishingMain& scene;
    RefinedHud& hud;
    FishExpression& expression;
    FishingNotes& notes;
    ResultPanel& result;
    RefinedReelButton& reel;

    void show(const Play& play);
};
