// The end of a run: the shutter comes down for good, and what was reached is read out. The only ways on are a
// new shop and the main menu.
#pragma once

#include <functional>

#include "engine/scroll_area.h"
#include "engine/sound.h"
#include "screens/day/main.h"
#include "screens/kit/wood_dialog.h"

class RentEnding : public WoodDialog {
public:
    // The shutter comes down before the player's eyes only after the night that ended the lease, and where
    // there is one: `move_shutter` is told how far it is open, 1 to 0.
    using Shutter = std::function<void(float opening)>;
    RentEnding(Main& game, bool animate, Shutter move_shutter = nullptr);

    void entered() override;
    bool back() override { return true; }

private:
    void _write_page();
    void _add_bills();
    void _add_ways_on();
    Routine _close_shop();
    void _darken(double seconds);
    void _leave(Main::To where);

    Main& _game;
    bool _animates;
    Shutter _move_shutter;
    ScrollArea* _bills;
    Label* _note;
    Voice _shutter;
};
