// The list of a page that scrolls as a whole: it glides, and shows no bar.
#pragma once

#include "screens/kit/customer_goods_scroll.h"

class SmoothScroll : public CustomerGoodsScroll {
public:
    explicit SmoothScroll(std::string name = "") : CustomerGoodsScroll(std::move(name)) {
        set_axes(Axis::no_bar, Axis::fixed);
        book_touch = true;
    }
};
