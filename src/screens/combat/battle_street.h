// The street on which a fight is seen: houses, ground and the near kerb. All of it is as large in every view,
// beside people of one size; a larger view only shows more of it.
#pragma once

#include <string>

#include "engine/canvas.h"

namespace BattleStreet {

// Where people stand, in shares of the view's height: their feet on the far row and on the near one.
constexpr float FAR_ROW = 0.51f, NEAR_ROW = 0.91f;

bool prepare(const std::string& place);  // true as soon as its pictures are there

void draw(Canvas& canvas, Size view, const std::string& place);
void draw_shadow(Canvas& canvas, Point feet, float opacity = 1);  // of somebody who stands there

}  // namespace BattleStreet
