// The system's fonts: one for Chinese texts in each of two weights, and behind it those that have the signs
// it lacks. A font's file is opened when the first text needs it.
#pragma once

#include "engine/glyphs.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace Faces {

struct Face {
    FT_FaceRec_* drawn = nullptr;  // null when there is no font at all
    hb_font_t* shaped = nullptr;
    float em = 1;                   // how many of its own units the font's size has
    float ascent = 0, descent = 0;  // of its lines, as a share of the size
    bool colored = false;           // emoji
    bool thickened = false;         // bold, though the system only has it regular
};
const Face& get(FaceId id);

FaceId main(bool bold);
// A sign can ask to be a picture where it could also be a letter: ❤ and ❤️.
FaceId with_sign(char32_t sign, bool as_picture, bool bold);

}  // namespace Faces
