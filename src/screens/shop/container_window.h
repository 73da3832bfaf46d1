// A box, a bag, a cage or a bed, opened: what lies in it, and a button for all that can be done with it as a
// whole. It shows everything that fits; only the largest scroll.
#pragma once

#include <string>

#include "screens/kit/customer_goods_scroll.h"
#include "screens/kit/illustrated_grid.h"
#include "screens/shop/shop_window.h"

class ContainerWindow : public ShopWindow {
public:
    ContainerWindow(ShopFront& front, const std::string& inventory);

    const std::string inventory;
    bool is_gone() const override;
    void refresh() override;
    void notice(Notice notice) override;

protected:
    Point resting_place() override;

private:
    void _add_title_bar(Control& column);
    void _add_buttons(Control& column);
    std::string _heading() const;
    std::string _sum() const;
    void _fit();

    Label* _status;
    CustomerGoodsScroll* _scroll;
    IllustratedGrid* _grid;
};
