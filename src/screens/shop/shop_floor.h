// The shop's floor: all that stands and lies there, in a list that goes on downwards with the shop.
#pragma once

#include "engine/containers.h"
#include "screens/kit/customer_goods_scroll.h"
#include "screens/kit/illustrated_grid.h"

class ShopFront;

class ShopFloor : public Panel {
public:
    explicit ShopFloor(ShopFront& front);

    void refresh();
    void reveal(Int uid);          // scrolls to one of them
    float inventory_edge() const;  // of a cell; things are as large everywhere else
    IllustratedGrid& grid() { return *_grid; }

protected:
    void draw(Canvas& canvas) override;

private:
    ShopFront& _front;
    CustomerGoodsScroll* _scroll;
    IllustratedGrid* _grid;
};
