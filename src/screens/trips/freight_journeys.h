// The ways of freight across the map. What he has seen of one is asked once more before he goes.
#pragma once

#include "base/value.h"

class ExplorationPanel;

namespace FreightJourneys {

void depart_to_camp(ExplorationPanel& panel, const Dict& quote);
void depart_to_supplier(ExplorationPanel& panel, const Dict& quote);
void drive_on(ExplorationPanel& panel, const Dict& quote);

}  // namespace FreightJourneys
