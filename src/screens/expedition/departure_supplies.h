// Packing for an outing: above lies what the player has, a box of it once he taps one, and below his bag or
// his vehicle. Things are carried from one to the other, on the draft: the shop knows nothing of it yet.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "rules/expedition/departure_loadout.h"
#include "screens/kit/illustrated_grid.h"
#include "screens/map/location_card.h"

class SmoothScroll;

class DepartureSupplies : public LocationCard, private GridOwner {
public:
    // `closed` tells that he is done.
    DepartureSupplies(DepartureLoadout& draft, const std::string& vehicle);

private:
    struct Side {
        SmoothScroll* list;
        IllustratedGrid* grid;
        std::string inventory;
    };
    std::string _stock() const;
    Side _add_side(const char* list_name, const char* grid_name);
    void _add_source();
    void _add_destination();

    void _refresh();
    void _show(Side& side, const std::string& inventory, float edge);
    std::string _free_cells() const;
    void _select(const Side& side, Cell cell);
    void _look_into(const std::string& inventory);
    void _go_up();
    void _choose(const std::string& destination);
    void _say(const std::string& text);
    void drag_finished(const std::string& error) override;

    DepartureLoadout& _draft;
    const std::string _vehicle, _bag, _cargo;  // inventories; no cargo on foot

    std::vector<std::string> _path;  // into the boxes; the last is shown
    std::string _destination;
    Int _selected = 0;
    std::map<std::string, Point> _offsets;  // how far each inventory was scrolled
    std::string _refusal;                   // by the last cell that a thing was held over in vain

    Side _source{}, _packed{};
    Row* _source_row = nullptr;
    Label *_heading = nullptr, *_capacity = nullptr, *_notice = nullptr;
    Button *_up = nullptr, *_bag_tab = nullptr, *_vehicle_tab = nullptr;
};
