// The list around a grid of things on a page: the grid stands in its middle, and the mouse pulls the list and
// carries things out of it as a finger does.
//
//     auto& list = page.add<GoodsScroll>("BagScroll", 100);
//     auto& grid = list.add_grid<IllustratedGrid>("Bag");
#pragma once

#include "engine/containers.h"
#include "screens/kit/smooth_scroll.h"

class GoodsScroll : public SmoothScroll {
public:
    GoodsScroll(std::string name, float least_height) : SmoothScroll(std::move(name)) {
        set_least_size({0, least_height});
        mouse_item_scroll = prefer_item_mouse_drag = true;
    }

    template <class Goods, class... Arguments>
    Goods& add_grid(Arguments&&... arguments) {
        auto& grid = add<Column>(0.f).template add<Goods>(std::forward<Arguments>(arguments)...);
        grid.across = Fit::center();
        return grid;
    }
};
