// Selling at a camp: above lies what the player carries, below what he wants to sell. A tap or a pull takes a
// thing from one to the other, and nothing is sold before he confirms it.
#pragma once

#include <string>
#include <vector>

#include "rules/items/game_state.h"
#include "screens/kit/illustrated_grid.h"
#include "screens/map/location_card.h"

class ExplorationPanel;
class FreightMarket;

class FreightSaleGrid : public IllustratedGrid {
public:
    FreightSaleGrid(FreightMarket& market, bool cart);
    Value drag_payload(Point from) override;
    void drop(Point at, const Value& payload) override;

protected:
    Judgement judge(Cell pointed, const Value& payload) const override;

private:
    FreightMarket& _market;
    const bool _is_cart;
};

class FreightMarket : public LocationCard, private GridOwner {
public:
    explicit FreightMarket(ExplorationPanel& panel);

    bool may_sell(Int uid) const;
    void choose(Int uid, bool add);
    void say(const std::string& text);

private:
    FreightSaleGrid& _add_side(const char* list_name, const char* grid_name, bool cart);
    void _add_goods();
    void _add_footer();
    void _refresh();
    void _show_goods(float edge);
    void _show_cart(float edge);
    std::vector<Value> _wares(const std::string& grid) const;  // that the camp takes
    std::string _status() const;
    void _confirm();
    void _sell(Value quote);
    void drag_finished(const std::string& error) override;

    ExplorationPanel& _panel;
    const std::string _site;
    std::vector<std::string> _grids;  // that he carries: the bag's first
    std::string _shown;
    List _chosen;  // uids, in the order in which he has chosen them
    Dict _quote;
    GameState _cart;  // only to look at

    Label *_demand, *_state, *_name, *_sum, *_notice;
    Button *_bag_tab, *_vehicle_tab, *_sell_button;
    FreightSaleGrid *_goods, *_for_sale;
};
