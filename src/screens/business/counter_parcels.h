// What has come by mail stands on the counter, in up to four piles of a kind, until the player has carried it
// onto the shop's floor: parcel by parcel to where he wants it, or with a tap the whole pile to where there
// is room. Before that the shop doesn't open.
#pragma once

#include <array>
#include <string>

#include "engine/control.h"
#include "screens/kit/illustrated_grid.h"

class CounterGoodsPiece;
class Label;
class ShopFront;

class CounterParcels : public Control {
public:
    explicit CounterParcels(ShopFront& front);
    void refresh();
    bool in_the_way();  // of whoever wants to open; then he reads why

    // For the grids that a parcel is carried over.
    IllustratedGrid::ExternalPlan drop_plan(const Value& payload, const std::string& inventory,
                                            Cell cell) const;
    void take_in(const Value& payload, const std::string& inventory, Cell cell);

private:
    void _announce(const std::vector<Value>& parcels);
    void _store_pile(Int slot);
    void _tell_rest(const Value& payload, Int without_room = 0);

    ShopFront& _front;
    std::array<CounterGoodsPiece*, 4> _piles;
    Label* _notice;
    Int _announced = 0;  // the newest parcel that the player has heard of
};
