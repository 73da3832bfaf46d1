// What was caught, beside the bag or the vehicle that it goes home in. Things are carried from one to the
// other, or all fish packed at once.
#pragma once

#include "screens/kit/field_modal.h"
#include "screens/kit/grid_owner.h"

class Button;
class ExplorationPanel;
class IllustratedGrid;
class Main;

class CatchPage : public FieldModal, private GridOwner {
public:
    static void open(ExplorationPanel& panel);  // above the water, which waits
    CatchPage(Main& game, const std::string& title, int layer);

    Main& game;
    Signal<Int> thing_tapped;

protected:
    void add_way(const char* caption, const char* name, std::function<void()> leads);
    Column& rows() { return *_rows; }                      // what else there is stands below the grids
    const std::string& target() const { return _target; }  // the grid that the fish go into

private:
    void drag_finished(const std::string& error) override { set_status(error); }

    IllustratedGrid& _add_grid(Control& parent, const std::string& name);
    void _add_bags();
    Size _size_of(const std::string& inventory) const;  // of its grid, in units
    void _refresh();
    void _show(IllustratedGrid& grid, const std::string& inventory);
    void _collect();
    void _open_rod(Int uid);  // 0: the chosen one

    std::string _target;
    struct Tab {
        std::string grid, caption;
        Button* button;
    };
    std::vector<Tab> _tabs;
    Row* _ways;
    Column* _rows;
    Label *_count, *_weight, *_empty;
    Button* _collect_button;
    IllustratedGrid *_catch, *_carried;
};
