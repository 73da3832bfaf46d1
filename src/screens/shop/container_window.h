// A box, a bag, a cage or a bed, opened: what lies in it, and a button for all that can be done with it as a
// whole. It shows everything that fits; only the largest scroll.
#pragma once

#include <string>

#include "engine/label.h"
#include "screens/kit/customer_goods_scroll.h"
#include "screens/kit/floating_frame.h"
#include "screens/kit/illustrated_grid.h"

class ShopFront;

class ContainerWindow : public FloatingFrame {
public:
    ContainerWindow(ShopFront& front, std::string inventory);

    const std::string inventory;
    void refresh();
    void notice(Notice notice) override;

private:
    void _add_title_bar(Control& column);
    void _add_buttons(Control& column);
    std::string _heading() const;
    void _show_heading();
    std::string _population() const;
    void _fit();

    ShopFront& _front;
    Label *_title, *_residents = nullptr;
    CustomerGoodsScroll* _scroll;
    IllustratedGrid* _grid;
};
