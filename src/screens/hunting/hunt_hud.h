// What lies over the wood for both thumbs, and what there is to read meanwhile. It shows the hunt; what a
// button does, WoodPage knows.
#pragma once

#include <string>

#include "engine/containers.h"
#include "engine/label.h"
#include "engine/progress_bar.h"
#include "screens/hunting/fire_button.h"
#include "screens/hunting/hud_action_button.h"
#include "screens/hunting/movement_stick.h"

class DayCycle;

class HuntHud : public Control {
public:
    HuntHud();

    MovementStick& stick;
    FireButton& fire;
    HudActionButton &leave, &retreat, &dead_eye, &mark, &pack, &aim, &search;

    void show(const DayCycle& cycle);
    void tell(const std::string& news);                     // for a moment, beneath the line that stays
    void point_at(const std::string& target, Point place);  // "": at nothing

    // What changes by itself: how far the weapon and the eye are, and how long news last. False: nothing
    // does.
    bool advance(const DayCycle& cycle, double seconds);

private:
    template <class Kind = HudActionButton>
    Kind& _add(const std::string& name, Rect place, const std::string& caption = "");
    void _add_head();
    bool _show_weapon(const DayCycle& cycle);  // whether it rests, and will be ready by itself
    bool _show_eye(const DayCycle& cycle);

    Label *_ammunition, *_health_number, *_travel, *_status, *_news, *_target;
    ProgressBar* _health;
    Panel* _news_plate;
    double _news_left = 0;
    bool _weapon_rests = false, _eye_rests = false;
    Int _ready_at = 0;
    double _wait = 1;  // seconds, of the weapon's whole
};
