// Ink on paper, for speech and guidance.
#pragma once

#include "engine/label.h"

namespace DialogueTheme {

constexpr Color INK = 0x392e25, EDGE = 0x916846;  // of the text, and of the paper

Box frame();
void text(Label& label);
void speech(Label& label);                          // both: what somebody says
void note(Label& label);                            // a few words on a slip of paper, centred
float note_width(const Label& note, float widest);  // no more than its words need

}  // namespace DialogueTheme
