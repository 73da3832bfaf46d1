// What happens when the player touches a thing in the shop: it is carried, or a tap opens it. Boxes, bags,
// cages and beds open as windows of their own, which float over the shop and stay where they were put.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/node.h"
#include "screens/kit/grid_owner.h"
#include "screens/kit/illustrated_grid.h"

class ShopFront;
class ShopWindow;

class ContainerWindows : public Node, public GridOwner {
public:
    static constexpr Int CLOSED_INVENTORY_CACHE_LIMIT = 8;

    explicit ContainerWindows(ShopFront& front) : Node("ContainerWindows"), _front(front) {}

    // For every grid of the shop's goods: things can be carried out of it and into it.
    void bind(IllustratedGrid& grid, const std::string& inventory);
    void tap(const IllustratedGrid& grid, Cell cell);

    void open_container_window(const std::string& inventory);
    // Any window of something in the shop, by its name: made when it is opened for the first time.
    ShopWindow& open(const std::string& name, const std::function<ShopWindow&()>& make);
    bool recall_item_window(Int uid);  // one that is open comes back into sight; false: there is none
    void go_back(ShopWindow& window);  // to the one that it has replaced, or it closes
    // For a page about this thing: its window, or the one in which it lies, is put aside until the page
    // closes.
    void make_way(Int uid);
    void bring_back();
    bool is_open(Int owner) const;  // also behind such a page
    void hide_all();
    void refresh();
    void window_closed();  // for the windows

    void drag_finished(const std::string& error) override;
    std::string move_error(const std::string& inventory) const override;
    Answer take_pit_drag(const Value& payload, Int pit) override;
    Answer reap_drag(const Value& payload, Int crop) override;
    Answer cut_drag(const Value& payload, const DragPlan& plan) override;
    Value drag_preview_context() const override;
    std::vector<Signal<>*> drag_preview_sources() override;

private:
    void _replace_others(ShopWindow& window);
    void _forget_oldest();
    // A tool that was dropped on something: a step of the day that is saved at once.
    std::string _use_tool(const Value& payload, const char* moved_away, const std::string& action,
                          const Value& argument);

    ShopFront& _front;
    std::vector<ShopWindow*> _windows;  // open or only closed; the last that was opened comes last
    std::string _tool_message;          // what the work came to, until the drag is over
};
