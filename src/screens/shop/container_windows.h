// What happens when the player touches a thing in the shop: it is carried, or a tap opens it. Boxes, bags,
// cages and beds open as windows of their own, which float over the shop and stay where they were put.
#pragma once

#include <string>

#include "engine/node.h"
#include "screens/kit/grid_owner.h"
#include "screens/kit/illustrated_grid.h"

class FloatingFrame;
class ShopFront;

class ContainerWindows : public Node, public GridOwner {
public:
    explicit ContainerWindows(ShopFront& front) : Node("ContainerWindows"), _front(front) {}

    // For every grid of the shop's goods: things can be carried out of it and into it.
    void bind(IllustratedGrid& grid, const std::string& inventory);
    void tap(const std::string& inventory, Cell cell);

    void open_container_window(const std::string& inventory, bool raw_inventory = false);
    bool recall_item_window(Int uid);  // one that is open comes back to the middle; false: there is none
    void hide_all();
    void refresh();

    void drag_finished(const std::string& error) override;
    Answer take_pit_drag(const Value& payload, Int pit) override;
    Answer reap_drag(const Value& payload, Int crop) override;
    Answer cut_drag(const Value& payload, const DragPlan& plan) override;
    Value drag_preview_context() const override;
    std::vector<Signal<>*> drag_preview_sources() override;

private:
    ShopFront& _front;
};
