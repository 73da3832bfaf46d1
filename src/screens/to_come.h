// What the screens ask of fishing until it comes.
#pragma once

#include <string_view>

namespace ToCome {

// Whether a skill can be practised yet.
inline bool can_learn(std::string_view branch) { return branch != "fishing"; }

}  // namespace ToCome
