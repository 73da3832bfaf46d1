// How the player is: a card with so many points of 100, and a bar.
#pragma once

#include <string>

#include "engine/control.h"

constexpr Color HEALTH_COLOR = 0xb5655a, STAMINA_COLOR = 0xc8ad70;

void make_status_meter(Control& parent, const std::string& caption, Int amount, Color color);
