// A fight beside the truck, or on the way without one.
#pragma once

#include "screens/expedition/fight_page.h"

class TruckCondition;

class RoadFightPage : public FightPage {
public:
    explicit RoadFightPage(ExplorationPanel& panel);
    bool refresh() override;
    bool lets_go() override;
    void ended() override;

private:
    static const Ground ROAD;
    TruckCondition* _condition = nullptr;  // nobody without a cab has one
};
