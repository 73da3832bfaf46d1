// Where things are carried to and taken in: a device of a facility, the slot of a bench. While something is
// carried, those that would take it are lit. Every drop gets an answer: its owner is asked to take whatever
// comes, and says why he doesn't.
#pragma once

#include "screens/kit/item_drop_button.h"

class DropSlot : public ItemDropButton {
public:
    explicit DropSlot(std::string name = "");
    bool is_lit() const { return _is_wanted; }

    bool can_drop(Point at, const Value& payload) override;
    void process(double seconds) override;

protected:
    void draw_above(Canvas& canvas) override;

private:
    bool _is_asked = false, _is_wanted = false;  // once for all that is carried: the world stands still
};
