// What a shop lacks when the game starts, after its save was read.
#pragma once

#include <string>

class DayCycle;

namespace StartUp {

// Grids grow to today's least sizes, and animals lie as large as they are. A shop from before the opening
// menu, which has no opening record, gets today's tools besides: each once, and whatever finds no room on the
// floor is tried again at the next start. A refusal means that the shop must not be saved as it is now.
std::string bring_up_to_date(DayCycle& cycle);

}  // namespace StartUp
