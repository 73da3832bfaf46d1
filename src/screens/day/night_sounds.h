// The two sounds of the night, made in code. They are the same every time.
#pragma once

#include "engine/sound.h"

namespace NightSounds {

Sound wind();     // five seconds of it, while a clock ticks
Sound shutter();  // rolling down for the last time

}  // namespace NightSounds
