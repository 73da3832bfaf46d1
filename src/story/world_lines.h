// The lines of a story that look into the running shop or set up a scene in it: `state`, `show`, `set` and
// `add`.
#pragma once

#include <string>

class DayCycle;

namespace WorldLines {

bool is_one(const std::string& command);

// Returns what was not as the line says, or "". A change that no save could hold is refused with the reason
// that the game gives, and nothing has happened then.
std::string play(DayCycle& shop, const std::string& command, const std::string& rest);

}  // namespace WorldLines
