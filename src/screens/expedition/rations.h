// The card from which the player eats what he carries.
#pragma once

class ExplorationPanel;

namespace Rations {

void open(ExplorationPanel& panel);

}  // namespace Rations
