// A button that shows what is chosen and offers the other choices in a menu. The first one is chosen until
// somebody chooses another.
#pragma once

#include "engine/button.h"
#include "engine/popup_menu.h"

class DropDown : public Button {
public:
    explicit DropDown(std::string name = "");
    PopupMenu& menu;

    void add_choice(Int id, std::string text, bool enabled = true);
    void choose(Int id);  // tells nobody
    Int choice() const;   // its id; -1 without any
    Signal<Int> chosen;   // by the player

protected:
    Size mark_size() const override;
    void draw_mark(Canvas& canvas, Rect place) override;
    float content_width() const override;
};
