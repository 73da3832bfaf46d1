// The map of the town as a page: above it a row with the hour and the player's strength, below it a bar with
// buttons, which he can fold away. The door and the map on the way both are one.
#pragma once

#include <functional>
#include <string>

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "screens/expedition/outing_page.h"
#include "screens/map/exploration_map.h"

class ExplorationPanel;

class MapPage : public OutingPage {
public:
    Frame frame() const override { return {.margin = 8, .has_line = true, .waits_for_card = true}; }

protected:
    MapPage(ExplorationPanel& panel, const std::string& title, const std::string& map_name);

    Row& heading() { return *_heading; }
    ExplorationMap& map() { return *_map; }
    Label& add_hint(const std::string& text = "");  // above the map: where he is, and what he can do there

    // The lower row of the bar begins with the search about the shop, which can be done only there, and ends
    // with the way home. What else belongs there comes between.
    Row& add_actions(bool is_at_shop);
    void add_way_home(Row& row, const std::string& name, std::function<void()> go_home);
    Column& bar() { return *_bar; }

    List pins_now() const;  // calls from camps come and go
    void show_figures();    // the hour, his health and strength

private:
    void _add_heading(const std::string& title);
    void _add_bar();
    void _toggle_bar();

    Row* _heading;
    ExplorationMap* _map = nullptr;
    Label *_clock, *_health, *_stamina;
    Button* _toggle;
    Column* _bar;
};
