// A room of the place where the player is: what he can search there, and where he can go on.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/expedition/exploration_stages.h"
#include "screens/expedition/exploration_route_view.h"
#include "screens/expedition/outing_page.h"

class Exploration;
class ExplorationPanel;

class PlacePage : public OutingPage {
public:
    explicit PlacePage(ExplorationPanel& panel);
    void entered() override;
    bool refresh() override;
    void go_home() override;

protected:
    bool go_back() override { return _view.close_selection(); }

private:
    Value _signature() const;
    ExplorationRouteView::Room _room() const;
    std::string _hint() const;
    std::string _search_refusal(const Value& point) const;

    void _add_foot();
    void _add_advance();
    void _go_on(const std::string& way);
    void _choose_way(const List& ways);
    void _add_other_rooms();
    void _add_notes();
    ExplorationStages::Way _way_on() const;

    const Exploration& _outing;
    const bool _has_rooms;  // one after the other; the old street led from node to node
    const Value _area, _shown;
    ExplorationRouteView& _view;
};
