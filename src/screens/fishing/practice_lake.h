// Fishing for practice: the same water and the same fish, but no shop behind it. Nothing of it is kept.
//
//     auto& lake = parent.add<PracticeLake>(Outside::chance());
#pragma once

#include "base/chance.h"
#include "engine/scene.h"
#include "rules/fishing/practice_ledger.h"
#include "screens/fishing/play.h"

class PlayView;
class PracticePages;

class PracticeLake : public Layer {
public:
    explicit PracticeLake(Random chance);
    ~PracticeLake() override;

    const Play& play() const { return _play; }
    const PracticeLedger& ledger() const { return _ledger; }
    void process(double seconds) override;

private:
    void _show();
    void _press();
    void _cast();
    void _land();
    void _come_back();  // from the pages

    PracticeLedger _ledger;
    Random _chance;
    Play _play;
    PlayView& _view;
    PracticePages& _pages;
    Value _caught;
};
