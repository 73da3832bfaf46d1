// The player in a fight: his body in one of the poses in which weapons are used, the weapon in his hands, and
// the string of a bow. The drawings themselves say where the hands are and how each weapon is held
// (art/README.md).
#pragma once

#include <string>
#include <vector>

#include "engine/canvas.h"

namespace PlayerCombatSprite {

constexpr Size CELL{128, 128};
constexpr Int FRAMES = 6;  // 0 is at rest

// The pose of a kind of weapon: "swing", "bow" ... "" for shields and whatever else he never strikes with.
const std::string& category(const std::string& kind);

std::vector<std::string> pictures();  // of all poses, to be prepared

Point hand(const std::string& kind);  // that holds it, in his cell, at rest

// `kind` is "" for bare hands, `origin` the top left corner of his cell.
void draw_actor(Canvas& canvas, Point origin, const std::string& kind, Int frame, float scale = 1);

}  // namespace PlayerCombatSprite
