// The places of the town: what each is called, what is done there, and what one may expect to find.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

namespace ExplorationLocations {

struct Place {
    std::string id, name;
    Point site;               // on the map, 0 to 1 across and down
    std::string route;        // the stretch of the old street on which it lies
    Int progress_gain = 0;    // percent explored with every step deeper into it
    std::string icon;         // whose pin it has on the map
    std::string service;      // "fishing" or "hunting" in place of a search
    Int rooms = 0;            // through which one walks, one after the other
    std::string known;        // from the "start" or by "hearsay"
    std::string blueprint;    // the plan that lies there on some days, or ""
    Dict resources;           // what the player may expect there: label to 0 to 3, in the card's order
    List everyday;            // pools of EverydayGoods: what ordinary people left there
    List primary, secondary;  // what is typical of it; a kind listed twice counts twice
};

const std::vector<Place>& places();
const Place& place(const std::string& id);  // a blank one for an unknown place
Int progress_gain(const std::string& id);   // also of a place that the town no longer has
bool fishing_place(const std::string& id);
std::vector<std::string> places_known(const std::string& how);  // "start" or "hearsay"

// Of which one thing lies in every room. A kind that stands there twice is found twice as often.
std::vector<std::string> everyday_goods(const std::string& place);

const std::vector<std::string>& loot_kinds();  // what lay anywhere along the old street

}  // namespace ExplorationLocations
