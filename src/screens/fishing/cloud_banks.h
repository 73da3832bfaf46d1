// Clouds that drift over the bays, each at its own pace, and come round again.
#pragma once

#include "engine/canvas.h"

namespace CloudBanks {

bool prepare();
void draw(Canvas& canvas, double clock);

inline constexpr int COUNT = 8;
Point place(int bank, double clock);  // its corner on the canvas, between -its width and 1280 less that

}  // namespace CloudBanks
