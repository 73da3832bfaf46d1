// Ink on paper, for speech and guidance.
#pragma once

#include "engine/label.h"

namespace DialogueTheme {

constexpr Color INK = 0x392e25, EDGE = 0x916846;  // of the text, and of the paper

Box frame();
void text(Label& label);
void speech(Label& label);  // both: what somebody says

}  // namespace DialogueTheme
