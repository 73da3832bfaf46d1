// The room behind the counter: the walls, the doorway, and all that hangs and stands there to be pressed.
#pragma once

#include <functional>
#include <string>

#include "engine/control.h"
#include "engine/label.h"
#include "screens/kit/touch_action_button.h"

class CounterBell;
class ShopFront;
class ShopScenery;
class ShopStage;
class ShopStatusPlate;
class ShutterAction;

class ShopRoom : public Control {
public:
    explicit ShopRoom(ShopFront& front);

private:
    std::vector<ShopScenery*> _scenery;  // the walls, behind all that follows

public:
    ShopStage& stage;
    CounterBell& bell_visual;
    TouchActionButton *lever, *bell;
    ShutterAction *sleep_button, *explore_button;
    ShopStatusPlate *date_plate, *cash_plate;

    void refresh();
    void show_clutter(bool shown);  // jars, notes and tally marks, where captions are to be read

private:
    TouchActionButton& _hotspot(const std::string& id, Rect place, const std::string& help,
                                std::function<void()> action = nullptr);
    void _put_out_things();
    void _hang_plates();
    void _make_hotspots();
    void _show_cash();

    ShopFront& _front;
    Control* _jars;
    Label *_header, *_clock, *_wallet;
    Label* _door_note;  // where the way out was this morning
    TouchActionButton *_help, *_organize;
};
