// How enemies move: strips of frames, side by side in one picture.
#pragma once

#include <string>

#include "engine/geometry.h"

namespace ApprovedArtManifest {

struct Animation {
    std::string path;  // of the picture, for ApprovedArt::resource
    Int frames = 0, fps = 0;
    Int rest = 0;     // the frame in which the enemy stands still
    float scale = 1;  // for who is drawn smaller than the others
    Rect preview;     // what the first frame shows of the enemy, without the room around it
};

inline constexpr Size CELL{160, 172};    // of every frame
inline constexpr Point ANCHOR{62, 166};  // the point of a frame that stands on the ground

const Animation* animation(const std::string& key);  // "blue_run"; null when there is none

}  // namespace ApprovedArtManifest
