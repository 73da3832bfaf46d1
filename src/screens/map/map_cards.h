// The cards that lie over a map: places to be found on it, and those that the player has hidden.
#pragma once

class ExplorationMap;
class ExplorationPanel;

namespace MapCards {

void open_locator(ExplorationPanel& panel, ExplorationMap& map);
void open_hidden_places(ExplorationPanel& panel);

}  // namespace MapCards
