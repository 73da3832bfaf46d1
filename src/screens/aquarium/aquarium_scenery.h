// What stands in the tank at home besides the fish: its painted back wall, the frame around the glass, and
// water plants that sway behind the fish and before them.
//
// In the tank x goes to the right, y up and z towards the player. The glass is 6.7 wide and 3.5 high, around
// the origin.
#pragma once

class World;

namespace AquariumScenery {

void build(World& world);  // its plants follow the world's time

}  // namespace AquariumScenery
