// What the map opens about freight: the radio with its calls, the ways to camps and wholesalers, packing for
// one, and selling or buying where he has arrived.
#pragma once

#include <string>

class ExplorationPanel;

namespace FreightCards {

void open_radio(ExplorationPanel& panel);
void open_camp(ExplorationPanel& panel, const std::string& pin);      // "freight_2"
void open_supplier(ExplorationPanel& panel, const std::string& pin);  // "supply_orchard"
void open_market(ExplorationPanel& panel);  // where he stands: a camp that buys, or a wholesaler
void open_after(ExplorationPanel& panel);   // the same, once what happens on the road has led him there

void go_home(ExplorationPanel& panel);
void come_home(ExplorationPanel& panel);  // he is there already, and reads how it went

}  // namespace FreightCards
