// What the player takes along, and the last questions before he goes.
#pragma once

#include <string>

#include "engine/node.h"

class DayCycle;
class ExplorationPanel;
class LocationLoadout;
struct Trial;

class DepartureSetup : public Node {
public:
    explicit DepartureSetup(ExplorationPanel& panel) : Node("DepartureSetup"), _panel(panel) {}

    void go_to_door();  // from the shop: he may get ready first
    void go_to_map();   // from the telephone, without that question
    void open();        // the page on which he gets ready

    // "出发" on the card of a place.
    void attempt(const std::string& place, bool insured, bool goes_without_rod = false);

    // In front of his shop he doesn't count the hours until it can't open any more.
    static std::string lost_day(const DayCycle& cycle, const Trial& trial);

private:
    void _accept(LocationLoadout& page);
    void _ask_about_rod(const std::string& place);
    bool _lacks_fuel(const Value& quote) const;
    void _offer_walk(const std::string& place, const Value& quote);

    ExplorationPanel& _panel;
};
