// The ways of freight across the map. What he has seen of one is asked once more before he goes.
#pragma once

#include "base/value.h"

class ExplorationPanel;

namespace FreightJourneys {

struct Way {
    Int minutes, stamina, fuel;  // there
};
Way way_of(const Value& departure);  // to a camp

void depart_to_camp(ExplorationPanel& panel, const Dict& quote);
void depart_to_supplier(ExplorationPanel& panel, const Dict& quote);
void drive_on(ExplorationPanel& panel, const Dict& quote);

}  // namespace FreightJourneys
