// What the fisherman teaches about fishing, in five short pages. He offers it once, when the player first
// comes to the lake or into the tackle shop; after that he has to be asked.
#pragma once

#include "base/numbers.h"
#include "screens/kit/menu_popup.h"

class Main;

class HanGuide : public MenuPopup {
public:
    static void offer(
        Main& game);  // by whoever shows the lake's card or the tackle shop, when all of it is there
    static void open(Main& game);

    explicit HanGuide(Main& game);

private:
    void _turn_to(Int page);
    std::string _advice_for(Int page) const;
    void _close();

    Main& _game;
    Int _page = 0;
    Label *_heading, *_text, *_status;
    TouchActionButton *_previous, *_next;
};
