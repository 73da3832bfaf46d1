// Buying at a wholesaler: how many of his one kind of thing, and where they lie in the truck, before he is
// paid.
#pragma once

#include <string>

#include "rules/items/game_state.h"
#include "rules/trips/freight_suppliers.h"
#include "screens/kit/illustrated_grid.h"
#include "screens/map/location_card.h"

class ExplorationPanel;
class ItemDropButton;
class NumberField;
class SupplierMarket;

// The truck, with what he is about to buy as a pale picture.
class SupplierCargoGrid : public IllustratedGrid {
public:
    explicit SupplierCargoGrid(SupplierMarket& market)
        : IllustratedGrid("FreightCargoGrid"), _market(market) {}
    Value drag_payload(Point from) override;
    void drop(Point at, const Value& payload) override;

protected:
    Judgement judge(Cell pointed, const Value& payload) const override;

private:
    SupplierMarket& _market;
};

class SupplierMarket : public LocationCard, private GridOwner {
public:
    SupplierMarket(ExplorationPanel& panel, const FreightSuppliers::Supplier& supplier);

private:
    friend SupplierCargoGrid;
    void _add_offer();
    void _add_footer();
    void _refresh();
    void _show_cargo();
    Dict _plan(const Value& payload, Cell cell) const;
    void _put(const Value& payload, Cell cell);
    void _choose(Int amount);
    void _buy();
    void _say(const std::string& text);
    void drag_finished(const std::string& error) override;

    ExplorationPanel& _panel;
    const FreightSuppliers::Supplier& _supplier;
    const std::string _id;
    Int _amount = 0;
    Cell _first = FreightSuppliers::ANYWHERE;
    Dict _quote;
    GameState _truck;  // as it would be

    Label *_stock, *_sum, *_notice;
    ItemDropButton* _goods;
    NumberField* _wanted;
    SupplierCargoGrid* _cargo;
    Button* _buy_button;
};
