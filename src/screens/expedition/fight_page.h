// A fight as it runs. Ten times a second it takes in what has happened, so that a held button stays held.
#pragma once

#include "screens/combat/combat_page.h"
#include "screens/expedition/outing_clock.h"
#include "screens/expedition/outing_page.h"

class ExplorationPanel;

class FightPage : public OutingPage {
public:
    // Where one fights: in a place of the town, or beside the road.
    struct Ground {
        std::string (*place)(const ExplorationPanel& panel);
        const char* title;  // null: the place's name
        Value (*battle)(const ExplorationPanel& panel);
        OutingStep (*step)(const std::string& action, const Value& argument);
        bool (*is_lost)(const ExplorationPanel& panel);
    };
    explicit FightPage(ExplorationPanel& panel) : FightPage(panel, PLACE) {}
    bool refresh() override;
    bool lets_go() override;
    void process(double seconds) override;
    Frame frame() const override { return {.margin = 12}; }
    bool pause() override;
    void ended() override;

protected:
    FightPage(ExplorationPanel& panel, const Ground& ground);

private:
    static const Ground PLACE;
    CombatHost _host();
    CombatPage::Fight _fight() const;

    const Ground& _ground;
    CombatPage& _page;
    double _since_tick = 0;
    bool _has_fallen = false;
};
