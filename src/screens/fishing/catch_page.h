// What was caught, beside the bag or the vehicle that it goes home in. It lies above the water, which waits.
#pragma once

#include "screens/kit/field_modal.h"
#include "screens/kit/grid_owner.h"

class ExplorationPanel;
class IllustratedGrid;

class CatchPage : public FieldModal, private GridOwner {
public:
    static void open(ExplorationPanel& panel);
    explicit CatchPage(ExplorationPanel& panel);

private:
    void drag_finished(const std::string& error) override { set_status(error); }
    std::string move_error() const override;

    IllustratedGrid& _add_grid(Control& parent, const std::string& name);
    void _refresh();
    void _choose(const std::string& target);
    void _collect();
    void _inspect(Int uid);
    void _open_rod(Int uid);  // 0: the chosen one

    ExplorationPanel& _panel;
    std::string _target;  // the grid that the fish go into
    Label *_count, *_weight, *_empty;
    Button *_bag_tab, *_vehicle_tab, *_collect_button;
    IllustratedGrid *_catch, *_carried;
};
