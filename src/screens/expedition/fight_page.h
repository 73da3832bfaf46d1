// A fight as it runs. Ten times a second it takes in what has happened, so that a held button stays held.
#pragma once

#include "screens/combat/combat_page.h"
#include "screens/expedition/outing_page.h"

class ExplorationPanel;

class FightPage : public OutingPage {
public:
    explicit FightPage(ExplorationPanel& panel);
    bool refresh() override;
    bool lets_go() override;
    void process(double seconds) override;
    Frame frame() const override { return {.margin = 12}; }
    bool pause() override;
    void ended() override;

private:
    CombatHost _host();
    CombatPage::Fight _fight() const;

    CombatPage& _page;
    double _since_tick = 0;
    bool _has_fallen = false;
};
