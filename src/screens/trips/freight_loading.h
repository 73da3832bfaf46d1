// Packing for a trip at home: above lies what the shop has that may go along, wherever it is kept, below the
// bag or the cargo that it goes into. Each thing that is carried from one to the other is packed, or put
// away, at once.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "rules/items/game_state.h"
#include "rules/trips/freight_packing.h"
#include "screens/kit/illustrated_grid.h"

class FreightLoading;
class Main;

class FreightLoadingGrid : public IllustratedGrid {
public:
    FreightLoadingGrid(FreightLoading& page, bool cargo);
    Value drag_payload(Point from) override;
    void drop(Point at, const Value& payload) override;

protected:
    Judgement judge(Cell pointed, const Value& payload) const override;

private:
    FreightLoading& _page;
    const bool _is_cargo;
};

class FreightLoading : public Column, private GridOwner {
public:
    // The call that he packs for, and with what he goes; 0 and nothing load the freight truck. `say` tells
    // what he has to hear.
    FreightLoading(Main& game, Int call, FreightTrade::Load load,
                   std::function<void(const std::string&)> say);
    void refresh();

private:
    friend FreightLoadingGrid;
    struct Step {
        std::string error, name;
        Value plan;
    };
    Step _step(bool to_cargo, const Value& payload, Cell cell) const;
    void _carry(bool to_cargo, const Value& payload, Cell cell);

    FreightLoadingGrid& _add_grid(const char* name, bool cargo);
    void _add_targets();
    bool _may_go(const Value& item) const;
    std::vector<Value> _goods() const;
    void _show_goods(float edge);
    void _show_cargo(float edge);
    std::string _facts() const;
    void _tell_of(Int uid) const;  // what it is, and what the camp pays for it
    std::string _income() const;   // for all that goes along
    void drag_finished(const std::string& error) override;

    Main& _game;
    const Int _call;
    FreightTrade::Load _load;
    const std::function<void(const std::string&)> _say;
    GameState _home;  // only the goods, side by side
    Int _rows = 2;    // of these; never fewer than before
    Label *_state, *_sum;
    std::vector<Button*> _targets;
    FreightLoadingGrid *_above, *_below;
};
