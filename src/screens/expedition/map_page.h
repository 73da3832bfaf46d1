// The map of the town as a page: a row with the hour and the player's strength above it, and the buttons that
// lie on it. The door and the map on the way both are one.
#pragma once

#include <functional>
#include <string>

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "screens/expedition/exploration_map.h"
#include "screens/expedition/outing_page.h"

class ExplorationPanel;

class MapPage : public OutingPage {
public:
    Frame frame() const override { return {.margin = 8, .has_line = true, .waits_for_card = true}; }

protected:
    MapPage(ExplorationPanel& panel, const std::string& title, const std::string& map_name);

    Row& heading() { return *_heading; }
    ExplorationMap& map() { return *_map; }

    // At the lower left. Only at the shop he can search about it.
    void add_bottom_actions(const std::string& home_name, std::function<void()> go_home, bool is_at_shop);
    void add_rations(float above_edge);  // at the lower right

    // A button on the map, which hides with the others. The place is as for Control::stretch.
    Control& lay_on_map(Control& button, Edges shares, Edges units);

    void show_figures();  // the hour, his health and strength

private:
    void _add_heading(const std::string& title);
    void _toggle_buttons();

    Row* _heading;
    ExplorationMap* _map = nullptr;
    Label *_clock, *_health, *_stamina;
    Button* _toggle;
    std::vector<Control*> _on_map;
};
