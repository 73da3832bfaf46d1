// The colours of the drawings, dark to light as art/README.md lists them, for what is drawn beside them.
#pragma once

#include "engine/geometry.h"

namespace Palette {

inline constexpr Color STONE[] = {0x1d1f21, 0x2b2f30, 0x3d4340, 0x59605c,
                                  0x7c857f, 0x9aa39c, 0xc9cfc4, 0xeeeede};
inline constexpr Color WOOD[] = {0x2b1d18, 0x4a3224, 0x6f4a2f, 0x96683f, 0xb98a54, 0xd9b679, 0xf0dcae};
inline constexpr Color FIRE[] = {0x6b3a14, 0xa8651f, 0xe08a3c, 0xf6cf6a, 0xfbeeb0};
inline constexpr Color SHADE = 0x181618;  // beneath things, and behind writing

}  // namespace Palette
