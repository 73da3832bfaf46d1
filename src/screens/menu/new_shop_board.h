// A page of the way to a new shop: a board over the street with a title, the way back, what there is to
// choose and, at its foot, the next steps. It is as high as it needs to be, and its foot is in the same place
// on all pages.
#pragma once

#include <functional>
#include <string>

#include "screens/kit/menu_board.h"

class OpeningMenu;

class NewShopBoard : public MenuBoard {
public:
    static NewShopBoard& open(OpeningMenu& menu, const std::string& title, std::function<void()> back);
    NewShopBoard(const std::string& title, std::function<void()> back);

    Column& body() { return *_body; }
    Button& add_step(const std::string& caption, const std::string& name, std::function<void()> action,
                     bool primary = false);

    // One of the sides of a page.
    static void add_tab(Row& tabs, const std::string& caption, const std::string& name, bool is_shown,
                        std::function<void()> action);

private:
    Column* _body;
    Row* _steps;
};
