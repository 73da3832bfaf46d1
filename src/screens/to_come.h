// What the screens ask of fishing until it comes.
#pragma once

#include <string_view>

class DayCycle;

namespace ToCome {

// Whether he stands at the water with his rod. Back in the hut he doesn't.
inline bool fishing(const DayCycle& /*day*/) { return false; }

// Whether a skill can be practised yet.
inline bool can_learn(std::string_view branch) { return branch != "fishing"; }

}  // namespace ToCome
