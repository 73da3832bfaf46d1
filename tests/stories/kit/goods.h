// The shop's floor in a list and a bag below it, on a small world. Things can be carried from one to the
// other.
#pragma once

#include "engine/containers.h"
#include "screens/kit/illustrated_grid.h"

class Goods : public Column, public GridOwner {
public:
    Goods();
    Signal<std::string> said;  // what the player is told
    void drag_finished(const std::string& error) override { said(error.empty() ? "放好了。" : error); }

private:
    void _fill();
    void _show();
    void _tell(const IllustratedGrid& grid, Cell cell);

    GameState _state;
    IllustratedGrid* _floor;
    IllustratedGrid* _bag;
};
