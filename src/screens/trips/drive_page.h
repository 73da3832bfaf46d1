// The drive to a camp or a wholesaler, on which the player changes lanes. It has three clocks: how far he
// should be by now, how far the rules have come, and what he sees. The rules are asked for all that is
// missing, five times a second.
#pragma once

#include <vector>

#include "engine/button.h"
#include "engine/label.h"
#include "engine/progress_bar.h"
#include "screens/expedition/outing_page.h"

class RoadScene;

// How the truck is, as a line and a bar: on the road, and in fights beside it.
class TruckCondition : public Column {
public:
    TruckCondition();
    void show(const std::string& text, Int condition);

private:
    Label* _text;
    ProgressBar* _bar;
};

class DrivePage : public OutingPage {
public:
    explicit DrivePage(ExplorationPanel& panel);
    void process(double seconds) override;
    bool refresh() override;
    bool pause() override;
    bool lets_go() override;
    void ended() override;
    bool key(const KeyEvent& event) override;

private:
    void _add_facts(Control& rows);
    void _add_buttons(Control& rows);
    Value _drive() const;
    void _ask_for_time(double seconds);
    void _toggle_pause();
    void _change_lane(Int step);
    void _show();

    RoadScene& _road;
    TruckCondition* _condition;
    Label* _feedback;
    Button* _pause;
    std::vector<Button*> _lanes;
    bool _is_ready = false;  // its pictures are there
    Int _saved;              // ticks that have passed
    double _due = 0;         // ticks that should have passed
    double _asked = 0;       // the tick that is being saved
    double _since_step = 0;  // seconds
    bool _has_crashed = false;
};
