// What the phone or the desktop does for the game. More of it is elsewhere: the clipboard in clipboard.h, the
// time in base/outside.h; Scene::close ends the game.
#pragma once

#include <string>

namespace System {

std::string name();  // "Android", "Linux" …
bool is_phone();

// Saves and settings from now on lie where this system keeps the player's data. False: it names no place.
bool use_data_folder();

// In the browser. False for anything but http and https. Tests and stories open none: nobody would see it.
bool open_link(const std::string& address);

void vibrate(double seconds);  // phones do, if they can

}  // namespace System
