// What was caught, at home: packed into a bag, let go, looked at, or cut into meat. Whoever comes home finds
// his catch unpacked, so no page of the game leads here.
//
//     HomeCatchPage::open(front);
#pragma once

#include "screens/fishing/catch_page.h"

class ShopFront;

class HomeCatchPage : public CatchPage {
public:
    static void open(ShopFront& front);
    explicit HomeCatchPage(ShopFront& front);

private:
    void _show_fish();
    void _show_pending(const Value& caught);
    void _show_stored(const Value& caught);
    void _ask_to_release();
    void _look_at(Int uid);
    void _do(const std::string& action, const Value& argument, const std::string& told);

    ShopFront& _front;
    Column& _fish;
};
