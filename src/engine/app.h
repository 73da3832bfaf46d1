// The window in which a player sees the scene, and pictures of the scene without any window.
#pragma once

#include <functional>
#include <string>

#include "engine/picture.h"
#include "engine/scene.h"

namespace App {

// Opens the window, lets `begin` fill the scene and runs it until it is closed. The answer is empty,
// or a sentence that says why there is nothing to see and what to do. With a file for it, the window opens as
// large as the player left it.
std::string run(const std::string& title, const std::function<void(Scene&)>& begin,
                const std::string& window_file = "");

void set_frame_cap(int frames_per_second);  // 60 unless said

// The window's size in units; the smaller of 480 to its width and 860 to its height is 1 unit to so many
// pixels.
Size units(int width, int height);

// What a player sees in a window of so many pixels. Works without a display; 0 x 0 where nothing can be
// drawn.
Pixels take_picture(Scene& scene, int width, int height);
Pixels take_picture(const std::function<void(Canvas&)>& draw, int width, int height);

}  // namespace App
